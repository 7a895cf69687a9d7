import { patientOf, type Appointment } from '../../../core/records/appointment';
import { withAge, type PatientInfo, type Person } from '../../../core/records/patient';
import { sameKey } from '../../../core/server/same-key';

/** Somebody who was sought, with their appointments of today. */
export interface Found<Who extends Person = Person> {
  patientInfo: Who;
  appointments: Appointment[];
}

/** Patients with their appointments; one that was found by its own number names its patient. */
export function foundOf(patients: PatientInfo[], appointments: Appointment[]): Found[] {
  const found: Found[] = patients.map((patient) => ({ patientInfo: withAge(patient), appointments: [] }));
  for (const appointment of appointments) {
    const owner = found.find(({ patientInfo }) => sameKey(patientInfo.patientId, appointment.patientId));
    if (owner) owner.appointments.push(appointment);
    else found.push({ patientInfo: withAge(patientOf(appointment)), appointments: [appointment] });
  }
  return found;
}
