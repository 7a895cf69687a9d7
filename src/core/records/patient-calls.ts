import { repositoryCall } from '../server/call';
import type { PatientInfo } from './patient';

/** What is known of the patient that staff look for; birth dates go as YYYY-MM-DD. */
export interface PatientQuery {
  firstName?: string;
  familyName?: string;
  gender?: string | null;
  mobile?: string;
  patientId?: string;
  dob?: string;
}

/** Patients who match a query, or one `key`: an identifier, a national id or a mobile number. */
export const findPatients = repositoryCall<PatientQuery | { key: string }, PatientInfo[]>(
  'method_mpi',
  '/find',
);
