import { centralCall, type Upload } from '../server/call';

/** Where the server keeps an uploaded file. Records hold such paths; an address is asked for each time. */
export interface StoredFile {
  filePath: string;
  /** Of a picture. */
  thumbPath?: string;
}

/** Takes `upload`, `filename` and, where there is one, `patientId`. */
export const uploadImage = centralCall<Upload, Partial<StoredFile>>(undefined, 'api/workflow/uploadImage', {
  locale: false,
  bare: true,
  saves: true,
});

/** The addresses of stored paths, in their order, and nothing for one that is gone; they open without headers, for an hour. */
export const resolveFileUrl = centralCall<{ paths: string[] }, (string | undefined)[]>(
  undefined,
  'api/events/resolveFileUrl',
  { locale: false, bare: true },
);
