/*
 * Answers a client's calls for specialities, hospitals, free slots and appointments from the
 * `World` that comes with each request. Lookups filter the world's lists afresh. A confirmation is
 * checked step by step before `book` is called, while cancelling and linking a patient write on
 * the booking that `standing` finds. The same bookings feed the day list, which hides cancelled
 * ones, and the patient's timeline, which shows them with their status.
 */
import {
  cancelAppointment,
  confirmAppointment,
  getAppointments,
  getSlots,
  updatePatientIdForAppt,
} from '../src/core/records/appointment-calls';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import type { TimelineVisit } from '../src/core/records/history-calls';
import { getHospitals, getSpecialities } from '../src/pages/appointments/speciality-calls';
import { Failure, type Answers } from './answers';
import { availability, book, recordOf, standing, type Booked } from './appointments-book';
import { SPECIALITIES, VISIT_TYPES } from './clinics';
import { DAY, check, readDay, today } from './dates';
import { patientOf } from './lookups';
import type { World } from './world';

/** Appointments and the practitioners' free time. */
export function appointments(answers: Answers): void {
  // A speciality is told only if at least one clinic has it, at whatever facility. The description
  // is the English name; no locale is read here.
  answers.on(getSpecialities, [], (_, { world }) =>
    Object.entries(SPECIALITIES)
      .filter(([code]) => world.clinics.some(({ specialityCode }) => specialityCode === code))
      .map(([specialityCode, { en }]) => ({ specialityCode, longDesc: en })),
  );

  // An unknown code is a 404, while a known code that no clinic has gives an empty list.
  answers.on(getHospitals, ['specialityCode'], ({ specialityCode }, { world }) => {
    if (!SPECIALITIES[specialityCode]) throw new Failure(`There is no speciality ${specialityCode}.`, 404);
    const offering = world.clinics.filter((clinic) => clinic.specialityCode === specialityCode);
    // Filtering facilities rather than mapping clinics names a hospital once: CARD has two clinics
    // at facility 10, but gives one row.
    return world.facilities
      .filter(({ fId }) => offering.some(({ facilityId }) => sameKey(facilityId, fId)))
      .map(({ fId, name }) => ({ facilityId: fId, shortName: name, longName: name }));
  });

  // Takes one facility or several joined by commas, such as '10,20'. The parts are compared as
  // exact strings, so a space after the comma would keep a facility from matching.
  answers.on(getSlots, ['facilityId', 'fromDate', 'toDate'], (query, { world }) => {
    const { facilityId, clinicCode, specialityCode, practitionerId, pNoOfAvailableDays, locale } = query;
    if (!clinicCode && !specialityCode) throw new Failure('Name a clinic or a speciality.', 400);
    const facilities = String(facilityId).split(',');
    const clinics = world.clinics.filter(
      (clinic) =>
        facilities.includes(clinic.facilityId) &&
        (!clinicCode || clinic.clinicCode === clinicCode) &&
        (!specialityCode || clinic.specialityCode === specialityCode),
    );
    const days: [string, string] = [readDay(query.fromDate), readDay(query.toDate)];
    const rows = availability(world, clinics, days, locale).filter(
      (row) => !practitionerId || row.practitionerId === practitionerId,
    );
    // Without a limit, or with 0, rows that have no slots are returned as well; with a limit they
    // are dropped.
    if (!pNoOfAvailableDays) return { availability: rows };
    // Counts the rows kept so far per practitioner, across the chosen clinics together. With a
    // limit of 2 and rows free, full, free, free, the counts tried are 1, 2, 2, 3: the first and
    // third rows stay. The outcome therefore depends on the order in which `availability` gives
    // its rows.
    const given = new Map<string, number>();
    return {
      availability: rows.filter(({ slots, practitionerId }) => {
        const count = (given.get(practitionerId) ?? 0) + 1;
        // Only a kept row raises the count, so days without slots do not use up the limit.
        if (slots && count <= pNoOfAvailableDays) given.set(practitionerId, count);
        return slots && count <= pNoOfAvailableDays;
      }),
    };
  });

  answers.on(
    confirmAppointment,
    ['facilityId', 'clinicCode', 'practitionerId', 'visitTypeCode', 'date'],
    (request, { world, staff }) => {
      const { date, time, bookingType, visitTypeCode, patientId, patientName, gender, dob, mobileNo } =
        request;
      check(date, DAY);
      // Only an 'OBOOK' booking may come without a time; a time that is sent gets checked in
      // either case.
      if (time || bookingType !== 'OBOOK') check(time, 'HH:mm');
      if (!VISIT_TYPES[visitTypeCode]) throw new Failure(`There is no visit type ${visitTypeCode}.`, 400);
      if (visitTypeCode === 'CRSAPPT' && bookingType)
        throw new Failure('A referral has no bookingType.', 400);
      // Called for the lookup alone; its result is dropped.
      if (patientId) patientOf(world, patientId);
      // Personal details are demanded only when neither a patient nor an earlier appointment
      // number is given. The mobile number must be digits only, so a plus sign, a space or a
      // missing number is refused.
      if (!patientId && !request.apptRefNumber) {
        if (!patientName?.trim() || !['M', 'F'].includes(gender!) || !/^\d+$/.test(mobileNo ?? '')) {
          throw new Failure('Say who the appointment is for.', 400);
        }
        check(dob, DAY);
      }
      const booked = book(world, staff, request);
      const { appointmentNo: apptRefNumber } = booked;
      // The status and number come after the spread, so they win over fields of the same name in
      // the record.
      return { ...recordOf(world, booked, request.locale), status: 'S', apptRefNumber };
    },
  );

  answers.on(getAppointments, ['facilityId', 'onDate'], (query, { world }) => {
    const { facilityId, clinicCode, key, locale } = query;
    // If both are sent, the key wins and the search covers the facility's other clinics too.
    if (!clinicCode && !key) throw new Failure('Name a clinic or a key.', 400);
    const date = readDay(query.onDate);
    return world.appointments
      .filter(isListed)
      .filter((booked) => booked.date === date && sameKey(booked.clinic.facilityId, facilityId))
      .filter((booked) => (key ? isFoundBy(world, booked, key) : booked.clinic.clinicCode === clinicCode))
      .sort((one, other) => one.time.localeCompare(other.time))
      .map((booked) => recordOf(world, booked, locale));
  });

  answers.on(cancelAppointment, ['facilityId', 'apptRefNumber'], ({ apptRefNumber }, { world }) => {
    // The booking is flagged, not removed, because the timeline still reports it as CANCELLED.
    standing(world, apptRefNumber).isCancelled = true;
    return {};
  });

  answers.on(
    updatePatientIdForAppt,
    ['facilityId', 'appointmentNo', 'patientId'],
    ({ appointmentNo, patientId }, { world }) => {
      // From here on the booking counts as this patient's in `appointmentHistory`, and `isFoundBy`
      // goes by the registered patient's keys if the index knows the id.
      standing(world, appointmentNo).patient.patientId = patientId;
      return {};
    },
  );
}

/** A patient's appointments that are no visits, as their timeline shows them. */
export function appointmentHistory(world: World, patientId: Key, locale?: string): TimelineVisit[] {
  return world.appointments
    .filter((booked) => booked.appointmentNo && !booked.encounterId)
    .filter((booked) => sameKey(booked.patient.patientId, patientId))
    .map((booked) => {
      const { practitionerId: attendPractitionerId, ...record } = recordOf(world, booked, locale);
      // Compares days only, so an appointment of today stays a FUTURE APPOINTMENT even after its
      // hour has passed.
      const missed = booked.date < today() ? 'DNA' : 'FUTURE APPOINTMENT';
      return {
        ...record,
        attendPractitionerId,
        visitDateTime: `${booked.date}T${booked.time}:00`,
        visitStatusDesc: booked.isCancelled ? 'CANCELLED' : missed,
      };
    });
}

const isListed = ({ appointmentNo, isCancelled }: Booked) => !!appointmentNo && !isCancelled;

/** By its number, or by what the patient index knows its patient by. */
function isFoundBy(world: World, { appointmentNo, patient, encounterId }: Booked, key: string): boolean {
  // The mobile number given at booking counts only while the patient is not in the index. A
  // booking that already has an encounter is not found by key, though a search by clinic still
  // lists it.
  const registered = world.patients.find((known) => sameKey(known.patientId, patient.patientId));
  const keys = registered ? [registered.patientId, registered.altId, registered.mobile] : [patient.mobileNo];
  return !encounterId && [appointmentNo, ...keys].includes(key);
}
