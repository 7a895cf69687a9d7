import { inject } from '@angular/core';
import type { Appointment } from '../../../core/records/appointment';
import { getAppointments } from '../../../core/records/appointment-calls';
import type { PatientInfo, Person } from '../../../core/records/patient';
import { findPatients } from '../../../core/records/patient-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { inEachWriting } from '../../../flows/find-patient';
import { Pickers } from '../../../flows/pick';
import { foundOf, type Found } from './found';

/** Who comes, and the appointment that they come for. */
export interface FoundComer {
  patientInfo: Person;
  appointment?: Appointment;
}

const SEARCHING = { busy: 'searching_srh' } as const;

/**
 * Gives a page its ways to find who comes for a visit, and the appointment of today that they come for. Of several,
 * the user chooses, or closes the question; `without` is what somebody gets who comes for none, where it is no walk-in
 * visit. Nothing comes back when the search failed, which they have been told.
 */
export function comerFinder() {
  const resource = inject(Resource);
  const server = pageServer();
  const pickers = inject(Pickers);

  const appointmentsBy = async (key: string): Promise<Appointment[] | undefined> => {
    const onDate = showDate(new Date(), 'sent');
    const sought = { facilityId: resource.facilityId!, onDate, key };
    const reply = await server.ask(getAppointments, sought, SEARCHING);
    return reply && (reply.data ?? []);
  };

  const choose = async (
    found: Found[],
    without?: string,
    sought?: string,
  ): Promise<FoundComer | 'closed' | undefined> => {
    const { patientInfo, appointments } = found[0]!;
    if (found.length === 1 && !appointments.length && patientInfo.mobile) {
      // Theirs may have been booked before they had a record.
      const booked = await appointmentsBy(patientInfo.mobile);
      if (!booked) return undefined;
      found = foundOf(
        [patientInfo],
        booked.filter(({ patientId }) => !patientId),
      );
    }
    if (found.length === 1) {
      const [appointment, another] = found[0]!.appointments;
      const isNamed = !another && String(appointment?.appointmentNo).toUpperCase() === sought?.toUpperCase();
      if (isNamed || !appointment) return { patientInfo, appointment };
    }
    return (await pickers.entry('isVisit', found, { without })) ?? 'closed';
  };

  return {
    /** By patient identifier, national id, mobile number or the number of an appointment; "none" when nobody fits. */
    find: async (typed: string, without?: string): Promise<FoundComer | 'none' | 'closed' | undefined> => {
      const sought = typed.trim();
      if (!sought || !resource.facilityId) return undefined;
      const found = await inEachWriting(sought, resource, async (key) => {
        const [patients, appointments] = await Promise.all([
          server.ask(findPatients, { key }, SEARCHING),
          appointmentsBy(key),
        ]);
        // Without the appointments, somebody who has one would be taken for a walk-in.
        return patients && appointments && foundOf(patients.data ?? [], appointments);
      });
      if (!found) return undefined;
      return found.length ? choose(found, without, sought) : 'none';
    },
    /** The same for a patient who is known. */
    findFor: async (patient: PatientInfo, without: string): Promise<FoundComer | 'closed' | undefined> => {
      const appointments = await appointmentsBy(String(patient.patientId));
      return appointments && choose(foundOf([patient], appointments), without);
    },
  };
}
