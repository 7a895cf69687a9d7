import type { Person } from '../../../core/records/patient';
import { ageOf } from '../../../core/texts/dates';
import { birthOf, type Birth } from '../../../core/texts/birth-date';
import type { LabelKey } from '../../../core/texts/labels';

/** A patient of the index, or somebody new. */
export type PatientKind = 'O' | 'N';

/** What is taken down of somebody who is not registered yet. */
export interface NewPatient extends Birth {
  firstName: string;
  lastName: string;
  gender?: string;
  mobile: string;
}

/** Callers know their age at once. */
export const newPatient = (): NewPatient => ({
  firstName: '',
  lastName: '',
  mobile: '',
  dobType: 'A',
  dob: '',
  age: '',
  calendar: 'Y',
});

/** Names have Latin or Arabic letters, and what stands between them. */
export function nameError(name: string): LabelKey | undefined {
  return /^[\p{Script=Latin}\p{Script=Arabic}\p{M} .'’-]*$/u.test(name) && /\p{L}/u.test(name)
    ? undefined
    : 'only_letters_bappt';
}

export function personOf(details: NewPatient, now = new Date()): Person {
  const { firstName, lastName, gender, mobile, dobType, age, calendar } = details;
  const dob = dobType === 'A' ? birthOf(age, calendar, now) : details.dob;
  const patientName = `${firstName.trim()} ${lastName.trim()}`.trim();
  const approxAge = dobType === 'A' ? 'Y' : undefined;
  return { patientName, sex: gender, dob, approxAge, age: ageOf(dob, now), mobile };
}
