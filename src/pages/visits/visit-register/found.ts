import { patientOf, type Appointment } from '../../../core/records/appointment';
import type { PatientInfo, Person } from '../../../core/records/patient';
import { sameKey } from '../../../core/server/same-key';
import { ageOf } from '../../../core/texts/dates';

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

/** The patient index knows a birth date and a gender, where orders and lists show an age and a sex. */
export function withAge<Who extends Person>(patient: Who): Who {
  const { dob, age = dob && ageOf(dob), gender, sex = gender } = patient;
  return { ...patient, age, sex };
}
