import { centralCall, repositoryCall } from '../server/call';
import type { Key } from '../state/types';
import type { Amount } from '../texts/money';
import type { Demographics, PatientInfo } from './patient';
import type { PolicyEntry } from './policy-calls';

/** What is known of the patient that staff look for; birth dates go as YYYY-MM-DD. */
export interface PatientQuery {
  firstName?: string;
  familyName?: string;
  gender?: string | null;
  mobile?: string;
  patientId?: string;
  dob?: string;
}

/** Patients who match what is known of them. */
export const searchPatients = repositoryCall<PatientQuery, PatientInfo[]>('method_mpi', '/find');

/** Who has a `key`: an identifier, a national id or a mobile number. */
export const findPatients = repositoryCall<{ key: string }, PatientInfo[]>('method_mpi', '/find', {
  list: true,
});

/** Writes a patient's record: with a `patientId` that of a known one, who keeps whatever is left out. */
export const savePatient = repositoryCall<PatientBody, NewPatient>('method_mpi', '/create', {
  saves: 'once',
  movesMoney: true,
});

/** A patient's record with what registering them costs and how it is paid. */
export interface PatientBody extends Demographics {
  patientId?: Key;
  facilityId?: Key;
  billingGroup?: string;
  /** The policies of an insured patient. */
  financialDetails?: PolicyEntry[];
}

export interface NewPatient extends PatientInfo {
  /** The registration paper, as HTML. */
  printFormat?: string;
}

/** What registering somebody of a billing group costs; it saves nothing. */
export const getRegistrationCharge = repositoryCall<
  { facilityId?: Key; billingGroup: string; financialDetails?: PolicyEntry[] },
  { payableAmount?: Amount; totalAmount?: Amount }
>('method_masters', '/getPatientRegCharges');

/** Prints a patient's label on the printer that belongs to this phone. */
export const printPatientLabel = centralCall<
  { facilityId?: Key; deviceId?: string; reportId: ''; info: { patientId: Key } },
  unknown
>('method_visits', '/print/label', { saves: true, unjudged: true });
