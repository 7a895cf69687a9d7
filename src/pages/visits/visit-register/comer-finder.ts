import { inject } from '@angular/core';
import type { Appointment } from '../../../core/records/appointment';
import { getAppointments } from '../../../core/records/appointment-calls';
import type { Person } from '../../../core/records/patient';
import { findPatients } from '../../../core/records/patient-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { inEitherCase } from '../../../flows/find-patient';
import { Pickers } from '../../../flows/pick';
import { foundOf } from './found';

/** Who comes, and the appointment that they come for. */
export interface FoundComer {
  patientInfo: Person;
  appointment?: Appointment;
}

/**
 * Gives a page its way to find who comes for a visit: by patient identifier, national id, mobile number or the number
 * of an appointment of today. Of several, the user chooses; "none" when nobody fits, and nothing when the user chose
 * none or the search failed, which they have been told.
 */
export function comerFinder(): (
  key: string,
  byAppointment: boolean,
) => Promise<FoundComer | 'none' | undefined> {
  const resource = inject(Resource);
  const server = pageServer();
  const pickers = inject(Pickers);

  return async (typed, byAppointment) => {
    const { facilityId } = resource;
    const sought = typed.trim();
    if (!sought || !facilityId) return undefined;
    const onDate = showDate(new Date(), 'sent');
    const found = await inEitherCase(sought, async (key) => {
      const [patients, appointments] = await Promise.all([
        server.ask(findPatients, { key }, { busy: 'searching_srh' }),
        server.ask(getAppointments, { facilityId, onDate, key }, { busy: 'searching_srh' }),
      ]);
      // Without the appointments, somebody who has one would be taken for a walk-in.
      return patients && appointments && foundOf(patients.data ?? [], appointments.data ?? []);
    });
    if (!found) return undefined;
    const [first] = found;
    if (!first) return 'none';
    const [appointment, ...others] = first.appointments;
    const isNamed =
      !others.length && String(appointment?.appointmentNo).toUpperCase() === sought.toUpperCase();
    if (found.length === 1 && (isNamed || !first.appointments.length))
      return { patientInfo: first.patientInfo, appointment };
    return pickers.entry('isVisit', found, { byAppointment });
  };
}
