import type { Key } from '../state/types';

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
  mobile?: string;
  addedDate?: string;
  apptBookedBy?: string;
  /** Once it is a visit. */
  encounterId?: Key;
  visitDateTime?: string;
  /** "FUTURE APPOINTMENT", "DNA", "CANCELLED" and the states of visits, never translated. */
  visitStatusDesc?: string;
}

/** What some servers call the fields of an appointment, or of a visit listed as one. */
const OTHER_NAMES: { [Field in keyof Appointment]?: string[] } = {
  appointmentNo: ['apptRefno', 'apptId'],
  appointmentTime: ['apptTime', 'time'],
  practitionerId: ['attendPractitionerId'],
  allowPracChange: ['apptPracChangeAllowClinic'],
  patientGender: ['gender'],
  patientDob: ['dateOfBirth'],
  mobile: ['mobileNo'],
  visitDateTime: ['visitAdmDateTime'],
  visitStatusDesc: ['queueStatus'],
};

/** An appointment as any server sends it, under the names that the pages know. */
export function readAppointment(row: object): Appointment {
  const read: Record<string, unknown> = { ...row };
  for (const [field, others] of Object.entries(OTHER_NAMES)) {
    const held = [field, ...others].find((name) => read[name] != null);
    if (held) read[field] = read[held];
  }
  return read as unknown as Appointment;
}
