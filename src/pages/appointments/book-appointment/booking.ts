import {
  patientOf,
  readAppointment,
  type Appointment,
  type BookingType,
} from '../../../core/records/appointment';
import type { BookingRequest, BookingResult } from '../../../core/records/appointment-calls';
import {
  daysFrom,
  type AvailabilityDay,
  type PractitionerAvailability,
} from '../../../core/records/availability';
import type { Clinic, Practitioner, VisitType } from '../../../core/records/master-calls';
import type { Person } from '../../../core/records/patient';
import { mayBeSame } from '../../../core/records/same-person';
import { sameKey } from '../../../core/server/same-key';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';

/** What is chosen for an appointment so far; it also goes along on the way through the patient search. */
export interface Booking {
  clinic?: Clinic;
  practitioner?: Practitioner;
  type?: VisitType;
  /** YYYY-MM-DD */
  date?: string;
  /** HH:mm; none when over-booked. */
  time?: string;
  bookingType?: BookingType;
  patient?: Person;
}

/** What other pages know of an appointment that is to be booked. */
export interface BookingParams {
  aptData?: Booking;
  reschedule?: Appointment;
  clinic?: Clinic;
  selectedDr?: PractitionerAvailability;
  selectedDate?: string;
  time?: string;
  bookingType?: BookingType;
  patientInfo?: Person;
}

/** In their order. */
const STEPS = ['where', 'when', 'who'] as const;
export type StepName = (typeof STEPS)[number];

const OFFERED_DAYS = 31;

/** A booking with what the opener knows; a way back from the patient search brings all of it. */
export function bookingFrom(params: BookingParams): Booking {
  const { aptData, reschedule, clinic, selectedDr, selectedDate, time, patientInfo: patient } = params;
  if (aptData) return { ...aptData, patient: aptData.patient ?? patient };
  if (reschedule) return bookingOf(readAppointment(reschedule));
  if (!selectedDr) return { clinic, patient };
  const { practId: practitionerId, practName: practitionerName } = selectedDr;
  const date = showDate(selectedDate, 'day') || undefined;
  // The diary gives no time when it over-books.
  const { bookingType = time ? 'NBOOK' : 'OBOOK' } = params;
  return { clinic, practitioner: { practitionerId, practitionerName }, date, time, bookingType, patient };
}

/** An appointment that is to move: all but its day and time. */
function bookingOf(appointment: Appointment): Booking {
  const { clinicCode, clinicName, specialityCode = '', practitionerId, practitionerName } = appointment;
  const { visitTypeCode, visitTypeDesc = '', appointmentDate } = appointment;
  return {
    clinic: clinicCode ? { clinicCode, clinicName: clinicName ?? '', specialityCode } : undefined,
    practitioner: practitionerId ? { practitionerId, practitionerName: practitionerName ?? '' } : undefined,
    type: visitTypeCode ? { visitTypeCode, visitTypeName: visitTypeDesc } : undefined,
    date: appointmentDate,
    patient: patientOf(appointment),
  };
}

/** Which steps have all that they ask for. */
export function doneSteps(booking: Booking): Record<StepName, boolean> {
  const { clinic, practitioner, type, date, time, bookingType, patient } = booking;
  return {
    where: !!clinic?.clinicCode && !!practitioner?.practitionerId && !!type?.visitTypeCode,
    when: !!date && (!!time || bookingType === 'OBOOK'),
    who: !!patient?.patientId || !!patient?.patientName,
  };
}

/** The first step of which something is missing; nothing when all is there to book. */
export function nextStep(booking: Booking): StepName | undefined {
  const done = doneSteps(booking);
  return STEPS.find((step) => !done[step]);
}

/** The days on which an appointment may be: from today on, or from a day that is chosen further ahead. */
export function offeredDays(chosen?: string, now = new Date()): string[] {
  const days = daysFrom(showDate(now, 'day'), OFFERED_DAYS);
  return chosen && chosen > days.at(-1)! ? daysFrom(chosen, OFFERED_DAYS) : days;
}

/** The booking on a day that has places for it: the chosen one while it is a working day, else the first free one. */
export function onWorkingDay(booking: Booking, workdays: readonly AvailabilityDay[]): Booking {
  if (workdays.some(({ day }) => day === booking.date)) return booking;
  const free = workdays.find(({ starts }) => starts.length) ?? workdays[0];
  return { ...withoutTime(booking), date: free?.day ?? booking.date };
}

/** The booking without a time that has gone in the meantime. */
export function whileFree(booking: Booking, workdays: readonly AvailabilityDay[]): Booking {
  const day = workdays.find(({ day }) => day === booking.date);
  const isPossible = {
    NBOOK: !!booking.time && !!day?.starts.includes(booking.time),
    FBOOK: !!day?.availableForcedBookingSlots,
    OBOOK: !!day?.availableOverBookingSlots,
  };
  return isPossible[booking.bookingType ?? 'NBOOK'] ? booking : withoutTime(booking);
}

export const withoutTime = (booking: Booking): Booking => ({
  ...booking,
  time: undefined,
  bookingType: undefined,
});

/** What the server is asked for; the last choice of a time says how. */
export function requestOf(booking: Booking, facilityId: Key, apptRefNumber?: Key): BookingRequest {
  const { clinic, practitioner, type, date, time, bookingType = 'NBOOK', patient } = booking;
  const { patientId, patientName, sex, gender = sex, dob, approxAge, mobile: mobileNo } = patient ?? {};
  return {
    facilityId,
    clinicCode: clinic!.clinicCode,
    practitionerId: practitioner!.practitionerId,
    visitTypeCode: type!.visitTypeCode,
    date: date!,
    time: bookingType === 'OBOOK' ? undefined : time,
    bookingType,
    ...(patientId ? { patientId } : { patientName, gender, dob, approxAge, mobileNo }),
    apptRefNumber,
  };
}

/** What an answer says has come of a booking; one that says nothing must not read as "not booked". */
export function whatCame(answer: Partial<BookingResult> = {}): 'booked' | 'refused' | 'unclear' {
  const { status, statusText, apptRefNumber } = answer;
  if ([status, statusText].includes('S')) return apptRefNumber ? 'booked' : 'unclear';
  return status || statusText ? 'refused' : 'unclear';
}

/** Whether an appointment is what the server was asked for; a history tells the time in a field of its own. */
export function isAsSent(appointment: Appointment, sent: BookingRequest): boolean {
  const { practitionerId, bookingType, visitDateTime } = appointment;
  const {
    appointmentDate = showDate(visitDateTime, 'day'),
    appointmentTime = showDate(visitDateTime, 'time'),
  } = appointment;
  const isThen = sent.time ? appointmentTime === sent.time : bookingType === 'OBOOK';
  return (
    appointmentDate === sent.date &&
    isThen &&
    sameKey(practitionerId, sent.practitionerId) &&
    isFor(appointment, sent)
  );
}

function isFor(appointment: Appointment, { apptRefNumber, ...sent }: BookingRequest): boolean {
  if (apptRefNumber) return sameKey(appointment.appointmentNo, apptRefNumber);
  if (sent.patientId) return sameKey(appointment.patientId, sent.patientId);
  const wanted = patientOf(readAppointment(sent));
  return appointment.mobile === wanted.mobile && mayBeSame(patientOf(appointment), wanted);
}

/** "Sat 02 Jan 2027 10:20" */
export const momentOf = ({ date, time }: Booking): string =>
  [showDate(date, 'shortWeekday'), showDate(date), time].filter(Boolean).join(' ');

/** Morning and afternoon apart, so that a long day is quick to look through. */
export function partsOfDay(starts: readonly string[]): { isMorning: boolean; starts: string[] }[] {
  const noon = '12:00';
  return [
    { isMorning: true, starts: starts.filter((start) => start < noon) },
    { isMorning: false, starts: starts.filter((start) => start >= noon) },
  ].filter((part) => part.starts.length);
}
