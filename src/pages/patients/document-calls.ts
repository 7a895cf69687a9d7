import { centralCall, type Upload } from '../../core/server/call';
import type { Key } from '../../core/state/types';

interface Patient {
  patientId: Key;
}

export interface PatientDocument {
  docType?: string;
  docNum?: string;
  issPlace?: string;
  issDate?: string;
  exDate?: string;
}

/** The address of the patient's photo. */
export const getPatientPhoto = centralCall<Patient, string>('method_patient', '/getPatientPhoto');

export const uploadPhoto = centralCall<Upload, unknown>('method_patient', '/uploadPhoto', {
  saves: true,
  unjudged: 'unread',
  locale: false,
});

export const getDocuments = centralCall<Patient, PatientDocument[]>('method_patient', '/getDocuments');

/**
 * A line that drops after the upload hides whether it arrived, and browsers and phones may send it again by
 * themselves. `uploadId` stays the same for one document, so that the server can put the later one in its place.
 */
export const uploadDocument = centralCall<Upload, unknown>('method_patient', '/uploadDocument', {
  saves: 'once',
});
