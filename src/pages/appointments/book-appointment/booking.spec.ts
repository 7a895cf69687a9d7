import type { AvailabilityDay } from '../../../core/records/availability';
import {
  bookingFrom,
  nextStep,
  offeredDays,
  onWorkingDay,
  requestOf,
  whatCame,
  whileFree,
  type Booking,
} from './booking';

const clinic = { clinicCode: 'ENT1', clinicName: 'Ear, nose and throat', specialityCode: 'ENT' };
const practitioner = { practitionerId: 'D7', practitionerName: 'Dr Sami' };
const type = { visitTypeCode: 'NEW', visitTypeName: 'New visit' };
const layla = { patientId: '7001207', patientName: 'Layla Haddad' };
const date = '2027-01-05';
const whole: Booking = {
  clinic,
  practitioner,
  type,
  date,
  time: '10:20',
  bookingType: 'NBOOK',
  patient: layla,
};

const selectedDr = { ...practitioner, practId: 'D7', practName: 'Dr Sami', availDays: [] };
const diary = { clinic, selectedDr, selectedDate: '2027-01-05T00:00:00' };
const appointment = {
  appointmentNo: 12,
  clinicCode: 'ENT1',
  practitionerId: 'D7',
  visitTypeCode: 'NEW',
  appointmentDate: date,
  appointmentTime: '10:20',
  patientName: 'Hind Al-Naimi',
};

describe('a booking begins', () => {
  it.each([
    ['without anything at the clinic', {}, 'where', {}],
    ['for a patient at the clinic', { patientInfo: layla }, 'where', { patient: layla }],
    [
      'in a free slot of the diary at the visit type',
      { ...diary, time: '10:20' },
      'where',
      { practitioner, date, time: '10:20', bookingType: 'NBOOK' },
    ],
    [
      'in a taken slot as such',
      { ...diary, time: '10:20', bookingType: 'FBOOK' as const },
      'where',
      { bookingType: 'FBOOK' },
    ],
    ['on top of a full day of the diary', diary, 'where', { date, time: undefined, bookingType: 'OBOOK' }],
    ['with an appointment that moves at its time', { reschedule: appointment }, 'when', { date }],
    ['where it was left for the patient search', { aptData: whole }, undefined, whole],
  ])('%s', (_, params, step, booking) => {
    expect(bookingFrom(params)).toMatchObject(booking);
    expect(nextStep(bookingFrom(params))).toBe(step);
  });
});

describe('the days on offer', () => {
  const now = new Date(2027, 0, 2, 9);

  it.each([
    [undefined, '2027-01-02', '2027-02-01'],
    ['2027-02-01', '2027-01-02', '2027-02-01'],
    ['2027-03-10', '2027-03-10', '2027-04-09'],
  ])('with %s chosen go from %s to %s', (chosen, first, last) => {
    const days = offeredDays(chosen, now);
    expect([days[0], days.at(-1)]).toEqual([first, last]);
  });
});

const workday = (day: string, starts: string[], forced = 0, over = 0): AvailabilityDay => ({
  day,
  starts,
  slotsAvailCount: starts.length,
  slotsBookedCount: 0,
  totalSlots: starts.length,
  availableForcedBookingSlots: forced,
  availableOverBookingSlots: over,
});

it.each([
  ['free', 'NBOOK', ['10:20'], 0, 0, true],
  ['taken meanwhile', 'NBOOK', ['10:40'], 3, 2, false],
  ['forced while there are places', 'FBOOK', [], 1, 0, true],
  ['forced without a place', 'FBOOK', ['10:40'], 0, 2, false],
  ['over-booked while there are places', 'OBOOK', [], 0, 1, true],
  ['over-booked without a place', 'OBOOK', [], 3, 0, false],
] as const)(
  'a time that is %s: %s with %j free is kept or given up',
  (_, bookingType, starts, forced, over, stays) => {
    const booking = whileFree({ ...whole, bookingType }, [workday(date, [...starts], forced, over)]);
    expect(nextStep(booking)).toBe(stays ? undefined : 'when');
    expect(booking.patient).toBe(layla);
  },
);

it('goes to the first day with free time when the chosen one is a day off', () => {
  const days = [workday('2027-01-03', []), workday('2027-01-04', ['08:00'])];
  expect(onWorkingDay(whole, days)).toMatchObject({ date: '2027-01-04', time: undefined });
  expect(onWorkingDay(whole, [])).toMatchObject({ date, time: undefined });
  expect(onWorkingDay(whole, [...days, workday(date, [])])).toBe(whole);
});

describe('the server is asked', () => {
  const place = { facilityId: '10', clinicCode: 'ENT1', practitionerId: 'D7', visitTypeCode: 'NEW', date };

  it.each([
    ['for a patient', {}, { time: '10:20', bookingType: 'NBOOK', patientId: '7001207' }],
    [
      'without a time when over-booking',
      { bookingType: 'OBOOK' as const },
      { bookingType: 'OBOOK', patientId: '7001207' },
    ],
    [
      'for somebody who is not registered',
      { patient: { patientName: 'Hind', sex: 'F', dob: '1994-03-18', mobile: '055' } },
      {
        time: '10:20',
        bookingType: 'NBOOK',
        patientName: 'Hind',
        gender: 'F',
        dob: '1994-03-18',
        mobileNo: '055',
      },
    ],
  ])('%s', (_, change, more) => {
    const body = requestOf({ ...whole, ...change }, '10');
    expect(JSON.parse(JSON.stringify(body))).toEqual({ ...place, ...more });
  });
});

it.each([
  [{ status: 'S', apptRefNumber: 7 }, 'booked'],
  [{ statusText: 'S', apptRefNumber: '7' }, 'booked'],
  [{ status: 'F' }, 'refused'],
  [{ status: 'S' }, 'unclear'],
  [{}, 'unclear'],
  [undefined, 'unclear'],
] as const)('reads what came of a booking: %j', (answer, came) => {
  expect(whatCame(answer)).toBe(came);
});
