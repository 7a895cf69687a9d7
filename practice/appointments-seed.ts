import dayjs from 'dayjs';
import type { BookingType } from '../src/core/records/appointment';
import { startsOf, type Booked } from './appointments-book';
import type { PracticeClinic, PracticePractitioner } from './clinics';
import { DAY } from './dates';
import { YOUSEF, type PatientRecord } from './families';

/** So many patients have histories of their own in other tests and trials. */
const KNOWN_BY_NAME = 9;
const MOST_TO_COME = 3;

const MISSED_IN = ['CARD1', 'DERM1', 'GENM1', 'ORTH1'];

const NOT_REGISTERED = { patientName: 'Hind Al-Naimi', gender: 'F', dob: '1994-03-18', mobileNo: '55907712' };

/** Which slots of the general clinic's daily practitioner are taken today and on the next days. */
const BUSY_DAYS: ((slot: number) => boolean)[] = [
  (slot) => slot % 2 === 0,
  (slot) => slot % 3 !== 0,
  (slot) => slot !== 7,
  () => true,
];

/** The appointments that stand at the start: one practitioner is busy for days, the others have a few. */
export function newAppointments(
  clinics: PracticeClinic[],
  practitioners: PracticePractitioner[],
  patients: PatientRecord[],
): Booked[] {
  const booked: Booked[] = [];
  const free = patients.slice(KNOWN_BY_NAME);
  const grownUp = dayjs().subtract(16, 'year').format(DAY);
  const count = new Map<PatientRecord, number>();

  const add = (
    clinic: PracticeClinic,
    day: number,
    time: string,
    patient: Booked['patient'],
    bookingType: BookingType = 'NBOOK',
  ) => {
    const date = dayjs().add(day, 'day').format(DAY);
    booked.push({
      appointmentNo: String(500_101 + booked.length),
      clinic,
      practitioner: practitioners.find(({ works }) => works[clinic.clinicCode]?.length === 7)!,
      visitTypeCode: clinic.visitTypes[booked.length % clinic.visitTypes.length]!,
      date,
      time,
      bookingType,
      patient,
      addedDate: dayjs()
        .add(Math.min(day, 0) - 3, 'day')
        .format(`${DAY}T10:05:00`),
      bookedBy: 'Amina Rahal',
    });
  };

  /** Somebody whom the clinic treats, with the fewest appointments, and none on the same day. */
  const somebody = ({ specialityCode }: PracticeClinic, day: number) => {
    const date = dayjs().add(day, 'day').format(DAY);
    const busy = booked.filter((other) => other.date === date).map(({ patient }) => patient.patientId);
    const [patient] = free
      .filter(({ patientId }) => !busy.includes(patientId))
      .filter(({ gender }) => specialityCode !== 'OBGY' || gender === 'F')
      .filter(({ dob = '' }) => (specialityCode === 'PAED') === dob > grownUp)
      .sort((one, other) => (count.get(one) ?? 0) - (count.get(other) ?? 0));
    const before = patient && (count.get(patient) ?? 0);
    if (!patient || before === MOST_TO_COME) throw new Error('The town is too small for its appointments.');
    count.set(patient, before! + 1);
    return { patientId: patient.patientId };
  };

  for (const clinic of clinics) {
    const { starts, end } = startsOf(clinic);
    const isBusy = clinic.clinicCode === 'GENM1';
    const days = isBusy
      ? BUSY_DAYS
      : [(slot: number) => slot === 3 || slot === 9, (slot: number) => slot === 4];
    for (const [day, isTaken] of days.entries()) {
      for (const time of starts.filter((_, slot) => isTaken(slot)))
        add(clinic, day, time, somebody(clinic, day));
    }
    if (clinic.clinicCode === 'CARD1') add(clinic, 0, starts[6]!, { patientId: YOUSEF });
    if (!isBusy) continue;
    booked.find((other) => other.clinic === clinic)!.patient = { ...NOT_REGISTERED };
    const full = days.length - 1;
    add(clinic, full, starts[2]!, somebody(clinic, full), 'FBOOK');
    add(clinic, full, end, somebody(clinic, full), 'OBOOK');
  }
  // What patients missed in the last years; their visits stand elsewhere.
  const usual = clinics.filter(({ clinicCode }) => MISSED_IN.includes(clinicCode));
  for (const [index, { patientId, dob }] of patients.entries()) {
    for (let count = 2; count < 25 - (index % 20); count += 4) {
      const clinic = usual[(index + count) % usual.length]!;
      const { starts } = startsOf(clinic);
      add(clinic, -10 - count * 53, starts[(index * 7 + count) % starts.length]!, { patientId });
      if (booked.at(-1)!.date <= dob!) booked.pop();
    }
  }
  return booked;
}
