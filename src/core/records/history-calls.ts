import { repositoryCall } from '../server/call';
import type { Key } from '../state/types';

export interface PatientDemographics {
  suffix?: string;
  firstName?: string;
  secondName?: string;
  thirdName?: string;
  lastName?: string;
  gender?: string;
  dob?: string;
  altId?: string;
  mobile?: string;
  emailId?: string;
  addrLine1?: string;
  addrLine2?: string;
  addrLine3?: string;
  addrLine4?: string;
  empDetails?: string;
}

/** An appointment or visit in a patient's history. */
export interface TimelineVisit {
  visitDateTime: string;
  appointmentNo?: Key;
  encounterId?: Key;
  visitStatusDesc?: string;
  /** When the appointment was booked. */
  addedDate?: string;
  visitTypeDesc?: string;
  practitionerName?: string;
  facilityName?: string;
  specialityName?: string;
}

/** The patient's record and one page of their history. Pages count from 1; one without visits ends them. */
export const getPatientHistory = repositoryCall<
  { facilityId?: Key; patientId: Key; page: number },
  { patientInfo?: PatientDemographics[]; timelines?: { visits?: TimelineVisit[] } }
>('method_patient', '/getPatientPastApptVisit', { unjudged: true });

/** The same from the repository that all hospitals share: `facilityId` "ALL" stands for them. */
export const getCommonHistory: typeof getPatientHistory = { ...getPatientHistory, common: true };
