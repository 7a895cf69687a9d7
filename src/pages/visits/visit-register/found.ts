import { patientOf, type Appointment } from '../../../core/records/appointment';
import { withAge, type Person } from '../../../core/records/patient';
import { mayBeSame } from '../../../core/records/same-person';
import { sameKey } from '../../../core/server/same-key';

/** Somebody who was sought, with their appointments of today. */
export interface Found<Who extends Person = Person> {
  patientInfo: Who;
  appointments: Appointment[];
}

/**
 * Patients with their appointments. One that was booked without a record is theirs if it may be, and nobody else's: a
 * mother's number stands for her child, too. All others name their own patient.
 */
export function foundOf(patients: Person[], appointments: Appointment[]): Found[] {
  const found: Found[] = patients.map((patient) => ({ patientInfo: withAge(patient), appointments: [] }));
  for (const appointment of appointments) {
    const booked = withAge(patientOf(appointment));
    const [owner, another] = found.filter(({ patientInfo }) =>
      booked.patientId ? sameKey(patientInfo.patientId, booked.patientId) : mayBeSame(booked, patientInfo),
    );
    if (owner && !another) owner.appointments.push(appointment);
    else found.push({ patientInfo: booked, appointments: [appointment] });
  }
  return found;
}
