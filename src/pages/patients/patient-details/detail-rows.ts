import { ageOf } from '../../../core/texts/dates';
import type { LabelKey } from '../../../core/texts/labels';
import { fullName, type PatientInfo } from '../../../core/records/patient';
import type { Key } from '../../../core/state/types';
import type { PatientDemographics } from '../../../core/records/history-calls';

export interface DetailRow {
  label: LabelKey;
  value: string;
}

const GENDERS = { M: 'Male_patDet', F: 'Female_patDet' } as const;

/** Whom a record is about, by all their names. */
export function personOf(patientId: Key, record: PatientDemographics): PatientInfo {
  const { lastName: familyName, dob, gender } = record;
  const patientName = fullName({ ...record, familyName });
  return { patientId, patientName, age: dob && ageOf(dob), gender };
}

/** What is known of a patient, in the order of the screen. */
export function detailRows(record: PatientDemographics, text: (key: LabelKey) => string): DetailRow[] {
  const { gender, addrLine1, addrLine2, addrLine3, addrLine4 } = record;
  const rows: [LabelKey, string | undefined][] = [
    ['suffix_label_patDet', record.suffix],
    ['first_name_patDet', record.firstName],
    ['last_name_patDet', record.lastName],
    ['gender_label_patDet', gender === 'M' || gender === 'F' ? text(GENDERS[gender]) : gender],
    ['dob_label_patDet', record.dob],
    ['national_id_patDet', record.altId],
    ['phone_number_patDet', record.mobile],
    ['email_patDet', record.emailId],
    ['address_label_patDet', [addrLine1, addrLine2, addrLine3, addrLine4].filter(Boolean).join(' ')],
    ['emp_deta_patDet', record.empDetails],
  ];
  return rows.flatMap(([label, value]) => (value ? [{ label, value }] : []));
}
