import type { BookingType } from '../src/core/records/appointment';

/** A visit as the hospital keeps it: by codes, whose names are looked up when somebody asks. */
export interface PracticeVisit {
  encounterId: string;
  facilityId: string;
  patientId: string;
  clinicCode: string;
  practitionerId: string;
  serviceCode?: string;
  visitTypeCode: string;
  /** YYYY-MM-DDTHH:mm:ss, local */
  visitDateTime: string;
  visitStatusCode: string;
  billingGroupCode: string;
  appointmentNo?: string;
  /** The slot that the visit takes, HH:mm; walk-ins have none. */
  appointmentTime?: string;
  bookingType?: BookingType;
}
