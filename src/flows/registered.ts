import { inject } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { Opener } from '../app/pages';
import { patientOf, readAppointment } from '../core/records/appointment';
import { updatePatientIdForAppt } from '../core/records/appointment-calls';
import { withAge } from '../core/records/patient';
import type { NewPatient } from '../core/records/patient-calls';
import { mayBeSame } from '../core/records/same-person';
import { pageServer } from '../core/server/server';
import type { Key, NextStep } from '../core/state/types';
import type { FreeSlot } from './next-step';
import type { PolicyCard } from './payer/policies';

/** Somebody who was just registered. */
export interface Registered extends NewPatient {
  /** They turned out to have a record already. */
  isKnown?: boolean;
  /** Their insurance as it was entered: the first visit begins with it. */
  policies?: PolicyCard[];
}

/**
 * Gives a page its way on from a registration: `openResult = registrationResult()`, then
 * `await this.openResult(patient, next)` with what the patient was registered for. An appointment that was booked for
 * them hears whose it is; the result need not wait for that.
 */
export function registrationResult(): (
  patientData: Registered,
  next?: NextStep | null,
  slotData?: FreeSlot,
) => Promise<void> {
  const server = pageServer();
  const opener = inject(Opener);
  const nav = inject(IonNav);

  return async (patientData, next, slotData) => {
    const { patientId } = patientData;
    const appointment = (next?.step === 'VIS' && next.scope?.aptData) || {};
    const { appointmentNo, facilityId } = appointment;
    const isTheirs = mayBeSame(patientOf(readAppointment(appointment)), withAge(patientData));
    if (patientId && appointmentNo && facilityId && isTheirs) {
      const link = { patientId, facilityId: facilityId as Key, appointmentNo: appointmentNo as Key };
      const options = { busy: false, failed: 'not_linked_vReg' } as const;
      // Their visit does it again where this fails, and asks where somebody else came.
      void server.save(updatePatientIdForAppt, link, options).then(({ end }) => {
        if (end === 'done') appointment['patientId'] = patientId;
      });
    }
    await opener.push(nav, 'RegisterResult', { patientData, next, slotData });
  };
}
