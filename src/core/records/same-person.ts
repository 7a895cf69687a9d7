import dayjs from 'dayjs';
import type { Person } from './patient';

const wordsOf = ({ patientName = '' }: Person) => patientName.toLowerCase().split(/\s+/).filter(Boolean);

/** Whether a patient may be the one whom an appointment was booked for; callers often leave out a part of the name. */
export function mayBeSame(booked: Person, patient: Person): boolean {
  const [short, long] = [wordsOf(booked), wordsOf(patient)].sort((one, other) => one.length - other.length);
  const isSameSex = !booked.sex || !patient.sex || booked.sex === patient.sex;
  const years = booked.dob && patient.dob ? Math.abs(dayjs(booked.dob).diff(patient.dob, 'year', true)) : 0;
  return isSameSex && years <= 1 && short!.every((word) => long!.includes(word));
}
