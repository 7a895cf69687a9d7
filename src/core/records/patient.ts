import type { Key } from '../state/types';

/** A patient as the pages hand them to each other. */
export interface PatientInfo {
  patientId: Key;
  patientName?: string;
  /** "34Y" */
  age?: string;
  sex?: string;
  /** The patient index says `gender` where the visits say `sex`. */
  gender?: string;
  /** YYYY-MM-DD */
  dob?: string;
  mobile?: string;
  city?: string;
  altId?: string;
  namePrefix?: string;
  facilityId?: Key;
  /** What has to be asked about the patient's insurance before a visit. */
  eligibility?: 'POLICY' | 'LOCATE';
  policyExpiry?: string;
}
