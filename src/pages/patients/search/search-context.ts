import { readDate, showDate } from '../../../core/texts/dates';
import type { PatientQuery } from '../../../core/records/patient-calls';

/** What an appointment tells of a patient who has no identifier yet; `dob` as DD/MM/YYYY. */
export interface SearchContext {
  patientName?: string;
  gender?: string;
  dob?: string | null;
}

/** A search for that patient: the last word of their name is the family name. */
export function queryFrom({ patientName, gender, dob }: SearchContext): PatientQuery {
  const words = patientName?.split(' ').filter(Boolean) ?? [];
  const familyName = words.length > 1 ? words.pop() : undefined;
  return {
    firstName: words.join(' '),
    familyName,
    gender: gender || null,
    dob: showDate(readDate(dob, 'DD/MM/YYYY'), 'day') || undefined,
  };
}
