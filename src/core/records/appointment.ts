import type { Key, Params } from '../state/types';
import type { Person } from './patient';

/** "NBOOK" takes a free slot, "FBOOK" is forced into a taken one, "OBOOK" comes on top of a full day. */
export type BookingType = 'NBOOK' | 'FBOOK' | 'OBOOK';

/** An appointment, wherever appointments are listed. */
export interface Appointment {
  appointmentNo: Key;
  /** YYYY-MM-DD */
  appointmentDate?: string;
  /** HH:mm */
  appointmentTime?: string;
  bookingType?: BookingType;
  facilityId?: Key;
  facilityName?: string;
  specialityCode?: string;
  specialityName?: string;
  clinicCode?: string;
  clinicName?: string;
  practitionerId?: string;
  practitionerName?: string;
  visitTypeCode?: string;
  visitTypeDesc?: string;
  serviceCode?: string;
  serviceName?: string;
  /** Whether the visit may be with another practitioner of the clinic. */
  allowPracChange?: boolean;
  /** Absent until the patient is registered. */
  patientId?: Key;
  patientName?: string;
  patientGender?: string;
  /** YYYY/MM/DD */
  patientDob?: string;
  /** "Y" where the birth date was reckoned from an age. */
  approxAge?: string;
  mobile?: string;
  addedDate?: string;
  apptBookedBy?: string;
  /** Once it is a visit. */
  encounterId?: Key;
  visitDateTime?: string;
  /** "FUTURE APPOINTMENT", "DNA", "CANCELLED" and the states of visits, never translated. */
  visitStatusDesc?: string;
}

/** What the same field is called in other lists of the servers, and in what pages hand to each other. */
const OTHER_NAMES: Partial<Record<keyof Appointment, string[]>> = {
  appointmentNo: ['apptRefNumber', 'apptRefno', 'apptId'],
  appointmentTime: ['apptTime', 'time'],
  practitionerId: ['attendPractitionerId'],
  allowPracChange: ['apptPracChangeAllowClinic'],
  patientGender: ['gender', 'sex'],
  patientDob: ['dateOfBirth', 'dob'],
  mobile: ['mobileNo'],
  visitDateTime: ['visitAdmDateTime'],
  visitStatusDesc: ['queueStatus'],
};

/** An appointment out of any list, with each field under its one name; what else stands in the row stays. */
export function readAppointment(row: object): Appointment {
  const read: Params = { ...row };
  for (const [name, others] of Object.entries(OTHER_NAMES)) {
    const filled = [name, ...others].find((field) => read[field] != null && read[field] !== '');
    if (filled) read[name] = read[filled];
  }
  return read as unknown as Appointment;
}

export function patientOf(appointment: Appointment): Person {
  const { patientId, patientName, patientGender: sex, patientDob, approxAge, mobile } = appointment;
  return { patientId, patientName, sex, dob: patientDob?.replaceAll('/', '-'), approxAge, mobile };
}
