import { repositoryCall } from '../server/call';
import type { Key } from '../state/types';
import type { Appointment, BookingType } from './appointment';

/** Who an appointment is for: a patient, or somebody who is not registered yet. */
export interface BookedFor {
  patientId?: Key;
  patientName?: string;
  gender?: string;
  /** YYYY-MM-DD */
  dob?: string;
  /** "Y" where the birth date was reckoned from an age. */
  approxAge?: string;
  mobileNo?: string;
}

export interface BookingRequest extends BookedFor {
  facilityId: Key;
  clinicCode: string;
  practitionerId: string;
  visitTypeCode: string;
  /** YYYY-MM-DD */
  date: string;
  /** HH:mm, the start of a slot; none when over-booking. */
  time?: string;
  /** A free slot without it. */
  bookingType?: BookingType;
  /** The appointment to move. */
  apptRefNumber?: Key;
  specialityCode?: string;
}

/** The appointment as it was booked, or why it was not. */
export interface BookingResult extends Appointment {
  /** "S" when it is booked. */
  status?: string;
  statusText?: string;
  apptRefNumber?: Key;
}

/** Books an appointment, or moves one; the same booking again gives the one that stands. */
export const confirmAppointment = repositoryCall<BookingRequest, BookingResult>(
  'method_outpatients',
  '/confirmAppointment',
  { saves: true },
);

/** The same in the repository that all hospitals share. */
export const confirmCommonAppointment: typeof confirmAppointment = { ...confirmAppointment, common: true };

/** One working day of a practitioner in a clinic. */
export interface AvailabilityRow {
  /** YYYY-MM-DD */
  date: string;
  practitionerId: string;
  practitionerName: string;
  clinicCode?: string;
  facilityId?: Key;
  facilityName?: string;
  /** The free ones, "08:00-08:20,08:20-08:40"; empty on a full day. */
  slots: string;
  /** How many are taken. */
  slotsBookedCount?: number;
  /** Places that are left. */
  availableForcedBookingSlots?: number;
  availableOverBookingSlots?: number;
}

export interface SlotsQuery {
  /** One, or several joined by commas. */
  facilityId: Key;
  clinicCode?: string;
  /** Needed without a clinic. */
  specialityCode?: string;
  /** Everybody without it. */
  practitionerId?: string | null;
  /** YYYY/MM/DD, both included. */
  fromDate: string;
  toDate: string;
  /** Only days with free slots, and at most so many for each practitioner. */
  pNoOfAvailableDays?: number;
}

/** Who works when, and what is free; a day off has no row. */
export const getSlots = repositoryCall<SlotsQuery, { availability?: AvailabilityRow[] }>(
  'method_outpatients',
  '/getSlotsForClinic',
  { list: 'availability' },
);

export const getCommonSlots: typeof getSlots = { ...getSlots, common: true };

/**
 * The appointments of a day (YYYY/MM/DD): those of a clinic, or those that are no visit yet and fit a `key`, which
 * is an appointment number, patient identifier, national id or mobile number.
 */
export const getAppointments = repositoryCall<
  { facilityId: Key; onDate: string; clinicCode?: string; key?: string },
  Appointment[]
>('method_outpatients', '/getAppointmentsForClinic', { list: true });

export const cancelAppointment = repositoryCall<
  {
    facilityId: Key;
    patientId?: Key;
    apptRefNumber: Key;
    cancelReasonCode?: string;
    cancelReason?: string;
  },
  unknown
>('method_outpatients', '/cancelAppointment', { saves: 'once' });

/** The same in the repository that all hospitals share. */
export const cancelCommonAppointment: typeof cancelAppointment = { ...cancelAppointment, common: true };

/** Tells whom an appointment belongs to, now that they are registered. */
export const updatePatientIdForAppt = repositoryCall<
  { facilityId: Key; appointmentNo: Key; patientId: Key },
  unknown
>('method_outpatients', '/updatePatientIdForAppt', { saves: true, unjudged: true });
