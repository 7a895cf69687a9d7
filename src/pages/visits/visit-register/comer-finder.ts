import { inject } from '@angular/core';
import type { Appointment } from '../../../core/records/appointment';
import { getAppointments } from '../../../core/records/appointment-calls';
import type { Person } from '../../../core/records/patient';
import { findPatients } from '../../../core/records/patient-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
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
    const key = typed.trim().toUpperCase();
    if (!key || !facilityId) return undefined;
    const onDate = showDate(new Date(), 'sent');
    const [patients, appointments] = await Promise.all([
      server.ask(findPatients, { key }, { busy: 'searching_srh' }),
      server.ask(getAppointments, { facilityId, onDate, key }, { busy: 'searching_srh' }),
    ]);
    // Without the appointments, somebody who has one would be taken for a walk-in.
    if (!patients || !appointments) return undefined;
    const found = foundOf(patients.data ?? [], appointments.data ?? []);
    const [first] = found;
    if (!first) return 'none';
    const isNamed = first.appointments.length === 1 && String(first.appointments[0]!.appointmentNo) === key;
    if (found.length === 1 && (isNamed || !first.appointments.length))
      return { patientInfo: first.patientInfo, appointment: first.appointments[0] };
    return pickers.entry('isVisit', found, { byAppointment });
  };
}
