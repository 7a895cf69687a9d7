import { getDocumentTypes } from '../src/core/records/master-calls';
import {
  getDocuments,
  getPatientPhoto,
  uploadDocument,
  uploadPhoto,
  type PatientDocument,
} from '../src/pages/patients/document-calls';
import { Refusal, type Answers } from './answers';
import { KARIM } from './families';

/** A file as it arrives in a form. */
export interface ReceivedFile {
  filename: string;
  mimetype: string;
  content: Buffer;
}

/** What the hospital keeps of a patient's papers, by patient id. */
export interface Papers {
  /** Data addresses. */
  photos: Record<string, string>;
  /** Each document by its upload id. */
  documents: Record<string, Record<string, PatientDocument>>;
}

const TYPES = {
  PP: 'Passport',
  NID: 'National identity card',
  RP: 'Residence permit',
  INS: 'Insurance card',
  REF: 'Referral letter',
};

/** What the first patient has brought already. */
export const newPapers = (): Papers => ({
  photos: {},
  documents: {
    [KARIM]: {
      first: {
        docType: TYPES.PP,
        docNum: 'N4410927',
        issPlace: 'Doha',
        issDate: '2021-05-16',
        exDate: '2031-05-15',
      },
      second: { docType: TYPES.INS, docNum: '0077-1203-55', exDate: '2027-12-31' },
    },
  },
});

export function documents(answers: Answers): void {
  answers.on(
    getPatientPhoto,
    ['patientId'],
    ({ patientId }, { world }) => world.papers.photos[patientId] ?? '',
  );

  answers.on(uploadPhoto, ['upload', 'filename', 'patientId'], ({ upload, patientId }, { world }) => {
    const { mimetype, content } = upload as unknown as ReceivedFile;
    if (!mimetype.startsWith('image/')) throw new Refusal('A photo must be a picture.');
    world.papers.photos[patientId as string] = `data:${mimetype};base64,${content.toString('base64')}`;
    return {};
  });

  answers.on(getDocumentTypes, [], () =>
    Object.entries(TYPES).map(([DOC_TYPE, LONG_DESC]) => ({ DOC_TYPE, LONG_DESC })),
  );

  answers.on(getDocuments, ['patientId'], ({ patientId }, { world }) =>
    Object.values(world.papers.documents[patientId] ?? {}),
  );

  answers.on(
    uploadDocument,
    ['upload', 'uploadId', 'filename', 'patientId', 'docTypeCode', 'docNum'],
    ({ uploadId, patientId, docTypeCode, docNum, issDate, exDate }, { world }) => {
      const docType = TYPES[docTypeCode as keyof typeof TYPES];
      if (!docType) throw new Refusal('This type of document is not known.');
      const held = (world.papers.documents[patientId as string] ??= {});
      held[uploadId as string] = { docType, docNum, issDate, exDate } as PatientDocument;
      return {};
    },
  );
}
