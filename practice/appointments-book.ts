import dayjs from 'dayjs';
import type { Appointment, BookingType } from '../src/core/records/appointment';
import type { AvailabilityRow, BookedFor, BookingRequest } from '../src/core/records/appointment-calls';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import { Refusal } from './answers';
import {
  SERVICES,
  SPECIALITIES,
  VISIT_TYPES,
  inLanguage,
  type PracticeClinic,
  type PracticePractitioner,
} from './clinics';
import { DAY, now, today } from './dates';
import { nameOf } from './families';
import { workplaceOf } from './lookups';
import type { Staff, World } from './world';

/** A place in a practitioner's day: an appointment, or a slot of the diary that became a visit at once. */
export interface Booked {
  /** None when there was no appointment. */
  appointmentNo?: string;
  clinic: PracticeClinic;
  practitioner: PracticePractitioner;
  visitTypeCode: string;
  /** YYYY-MM-DD */
  date: string;
  /** HH:mm */
  time: string;
  bookingType: BookingType;
  /** What was told of the patient; only the `patientId` once they are registered. */
  patient: BookedFor;
  addedDate: string;
  bookedBy: string;
  isCancelled?: boolean;
  /** Once it is a visit. */
  encounterId?: string;
}

type Where = Pick<Booked, 'clinic' | 'practitioner' | 'date'>;

const PLACES = { FBOOK: 3, OBOOK: 2 };
const MONTHS_AHEAD = 6;

/** The starts of a day's slots and the end of the last one: mornings from 8 to 12, afternoons from 16 to 20. */
export function startsOf({ specialityCode }: PracticeClinic): {
  starts: string[];
  length: number;
  end: string;
} {
  const length = ['DENT', 'PHYS'].includes(specialityCode) ? 30 : 20;
  const shift = (hour: number) =>
    Array.from({ length: 240 / length }, (_, slot) => clock(hour * 60 + slot * length));
  return { starts: [...shift(8), ...shift(16)], length, end: '20:00' };
}

const clock = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':');

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3));

/** What stands in a practitioner's day. */
const dayOf = (world: World, { clinic, practitioner, date }: Where) =>
  world.appointments.filter(
    (booked) =>
      !booked.isCancelled &&
      booked.practitioner === practitioner &&
      booked.clinic === clinic &&
      booked.date === date,
  );

/** How a practitioner's day stands; nothing on a day off, or further ahead than the schedules go. */
function freeOn(world: World, where: Where) {
  const { clinic, practitioner, date } = where;
  const day = dayjs(date);
  if (!practitioner.works[clinic.clinicCode]?.includes(day.day())) return undefined;
  if (day.isAfter(dayjs().add(MONTHS_AHEAD, 'month'))) return undefined;
  const standing = dayOf(world, where);
  const timesOf = (type: BookingType) =>
    standing.filter((booked) => booked.bookingType === type).map((booked) => booked.time);
  const taken = timesOf('NBOOK');
  const isPast = date < today();
  const left = (type: 'FBOOK' | 'OBOOK') => (isPast ? 0 : Math.max(0, PLACES[type] - timesOf(type).length));
  const free = isPast ? [] : startsOf(clinic).starts.filter((start) => !taken.includes(start));
  return { free, taken, forced: left('FBOOK'), overBooked: left('OBOOK') };
}

/** Everybody's working days between two, by date. */
export function availability(
  world: World,
  clinics: PracticeClinic[],
  [from, to]: [string, string],
  locale: string | undefined,
): AvailabilityRow[] {
  const rows: AvailabilityRow[] = [];
  const last = dayjs().add(MONTHS_AHEAD, 'month').format(DAY);
  for (let day = dayjs(from); day.format(DAY) <= to && day.format(DAY) <= last; day = day.add(1, 'day')) {
    for (const clinic of clinics) {
      const { length } = startsOf(clinic);
      for (const practitioner of world.practitioners) {
        const date = day.format(DAY);
        const state = freeOn(world, { clinic, practitioner, date });
        if (!state) continue;
        rows.push({
          date,
          practitionerId: practitioner.practitionerId,
          practitionerName: inLanguage(practitioner.name, locale),
          clinicCode: clinic.clinicCode,
          facilityId: clinic.facilityId,
          facilityName: facilityName(world, clinic.facilityId, locale),
          slots: state.free.map((start) => `${start}-${clock(minutesOf(start) + length)}`).join(),
          slotsBookedCount: state.taken.length,
          availableForcedBookingSlots: state.forced,
          availableOverBookingSlots: state.overBooked,
        });
      }
    }
  }
  return rows;
}

/** Finds a place for a booking: its time and kind, or why there is none. */
function placeFor(
  world: World,
  where: Where,
  { time, bookingType = 'NBOOK' }: Pick<BookingRequest, 'time' | 'bookingType'>,
): Pick<Booked, 'time' | 'bookingType'> {
  const state = freeOn(world, where);
  if (!state || where.date < today()) throw new Refusal('There is no appointment to be had on that day.');
  const { starts, end } = startsOf(where.clinic);
  if (bookingType === 'OBOOK') {
    if (!state.overBooked) throw new Refusal('That day is over-booked as far as it goes.');
    return { time: end, bookingType };
  }
  if (!time || !starts.includes(time)) throw new Refusal(`There is no slot at ${time}.`);
  if (state.free.includes(time)) return { time, bookingType: 'NBOOK' };
  if (bookingType === 'NBOOK') throw new Refusal(`${time} is taken.`);
  if (!state.forced) throw new Refusal('No more appointments can be forced into that day.');
  return { time, bookingType };
}

/** Books an appointment, or moves the one that is named. */
export function book(world: World, staff: Staff, request: BookingRequest): Booked {
  const { date, visitTypeCode, apptRefNumber, patientId } = request;
  const { patientName, gender, dob, approxAge, mobileNo } = request;
  const where = { ...workplaceOf(world, request), date };
  const moved = apptRefNumber ? standing(world, apptRefNumber) : undefined;
  const patient =
    moved?.patient ?? (patientId ? { patientId } : { patientName, gender, dob, approxAge, mobileNo });
  const known = dayOf(world, where).find((booked) => isSame(booked, patient, request));
  if (known && (!moved || moved === known)) return known;
  // An appointment that moves within a day does not stand in its own way.
  const others = world.appointments.filter((booked) => booked !== moved);
  const place = placeFor({ ...world, appointments: others }, where, request);
  if (moved) return Object.assign(moved, where, place);
  const booked: Booked = {
    ...where,
    ...place,
    appointmentNo: nextNumber(world),
    visitTypeCode,
    patient,
    addedDate: now(),
    bookedBy: staff.name,
  };
  world.appointments.push(booked);
  return booked;
}

const nextNumber = (world: World) => String(500_101 + world.appointments.length);

function isSame(
  { patient: has, ...booked }: Booked,
  wants: BookedFor,
  { time, bookingType }: BookingRequest,
) {
  const samePatient = wants.patientId
    ? sameKey(wants.patientId, has.patientId)
    : wants.patientName === has.patientName && wants.mobileNo === has.mobileNo;
  const bothOver = bookingType === 'OBOOK' && booked.bookingType === 'OBOOK';
  return samePatient && (bothOver || (!!time && time === booked.time));
}

/** An appointment that can still be moved, cancelled or kept. */
export function standing(world: World, appointmentNo: Key): Booked {
  const booked = world.appointments.find((known) => sameKey(known.appointmentNo, appointmentNo));
  if (!booked) throw new Refusal(`There is no appointment ${appointmentNo}.`);
  if (booked.isCancelled) throw new Refusal('This appointment is cancelled.');
  if (booked.encounterId) throw new Refusal('This appointment is a visit already.');
  return booked;
}

/** What a new visit is by: an appointment, a slot of today that was chosen on the diary, or neither. */
export interface VisitPlace {
  facilityId: Key;
  clinicCode: string;
  practitionerId: string;
  visitTypeCode: string;
  patientId: Key;
  appointmentNo?: Key;
  time?: string;
  bookingType?: BookingType;
}

/**
 * Turns an appointment or a slot into a visit, and gives what the visit's row tells of it. A slot that was taken
 * meanwhile does not keep the patient away, who may have paid.
 */
export function takeForVisit(
  world: World,
  encounterId: string,
  visit: VisitPlace,
): Pick<Appointment, 'appointmentTime' | 'bookingType'> & { appointmentNo?: string } {
  const { appointmentNo, time, bookingType, visitTypeCode, patientId } = visit;
  if (!appointmentNo && !time && bookingType !== 'OBOOK') return {};
  let booked: Booked;
  if (appointmentNo) booked = standing(world, appointmentNo);
  else {
    const where = { ...workplaceOf(world, visit), date: today() };
    const isFree = !!time && !!freeOn(world, where)?.free.includes(time);
    booked = {
      ...where,
      ...(time
        ? { time, bookingType: isFree ? 'NBOOK' : 'FBOOK' }
        : { time: startsOf(where.clinic).end, bookingType: 'OBOOK' }),
      visitTypeCode,
      patient: { patientId },
      addedDate: now(),
      bookedBy: '',
    };
    world.appointments.push(booked);
  }
  booked.encounterId = encounterId;
  return {
    appointmentNo: booked.appointmentNo,
    appointmentTime: booked.time,
    bookingType: booked.bookingType,
  };
}

/** A visit that goes to somebody else takes its place in the day along. */
export function takePlaceAlong(
  world: World,
  encounterId: Key,
  place: Pick<Booked, 'clinic' | 'practitioner'>,
): BookingType | undefined {
  const booked = world.appointments.find((known) => sameKey(known.encounterId, encounterId));
  if (!booked) return undefined;
  const isTaken = dayOf(world, { ...place, date: booked.date }).some(
    (other) => other !== booked && other.bookingType === 'NBOOK' && other.time === booked.time,
  );
  if (booked.bookingType === 'NBOOK' && isTaken) booked.bookingType = 'FBOOK';
  Object.assign(booked, place);
  return booked.bookingType;
}

/** A cancelled visit gives its appointment back, or frees its slot. */
export function giveBack(world: World, encounterId: Key): void {
  const booked = world.appointments.find((known) => sameKey(known.encounterId, encounterId));
  if (!booked) return;
  booked.encounterId = undefined;
  if (!booked.appointmentNo) booked.isCancelled = true;
}

export function facilityName(world: World, facilityId: Key, locale = 'en'): string | undefined {
  const facility = world.facilities.find(({ fId }) => sameKey(fId, facilityId));
  const names = facility?.facilityLocalName?.names;
  const local = Array.isArray(names) ? names.find((name) => name.locale === locale) : undefined;
  return local?.name ?? facility?.name;
}

/** An appointment as the lists show it. */
export function recordOf(
  world: World,
  booked: Booked,
  locale?: string,
): Appointment & { patientId?: string } {
  const { clinic, practitioner, patient, visitTypeCode, bookingType, date, time } = booked;
  const registered = world.patients.find(({ patientId }) => sameKey(patientId, patient.patientId));
  const [serviceCode] = clinic.services;
  const mayChange = clinic.specialityCode !== 'CARD';
  return {
    appointmentNo: booked.appointmentNo!,
    appointmentDate: date,
    appointmentTime: time,
    bookingType,
    facilityId: clinic.facilityId,
    facilityName: facilityName(world, clinic.facilityId, locale),
    specialityCode: clinic.specialityCode,
    specialityName: inLanguage(SPECIALITIES[clinic.specialityCode]!, locale),
    clinicCode: clinic.clinicCode,
    clinicName: inLanguage(clinic.name, locale),
    practitionerId: practitioner.practitionerId,
    practitionerName: inLanguage(practitioner.name, locale),
    visitTypeCode,
    visitTypeDesc: inLanguage(VISIT_TYPES[visitTypeCode]!, locale),
    serviceCode,
    serviceName: inLanguage(SERVICES[serviceCode!]!, locale),
    allowPracChange: mayChange,
    ...{ apptPracChangeAllowClinic: mayChange },
    patientId: registered?.patientId,
    patientName: registered ? nameOf(registered, locale) : patient.patientName,
    patientGender: registered?.gender ?? patient.gender,
    patientDob: (registered?.dob ?? patient.dob)?.replaceAll('-', '/'),
    approxAge: registered ? undefined : patient.approxAge,
    mobile: registered?.mobile ?? patient.mobileNo,
    addedDate: booked.addedDate,
    apptBookedBy: booked.bookedBy,
    encounterId: booked.encounterId,
  };
}
