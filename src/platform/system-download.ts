import { registerPlugin, type PermissionState } from '@capacitor/core';

export interface SystemDownloadRequest {
  url: string;
  title: string;
  /** What the server says of the file, when left out. */
  mimeType?: string;
  /** A folder of the app's own files on the phone. */
  folder: string;
  fileName: string;
}

/** Android's own download service: it shows its notice, and goes on when the app is closed. */
export const systemDownload = registerPlugin<{
  requestPermissions(): Promise<{ storage: PermissionState }>;
  /** Deletes a folder of the app's own files with everything in it. */
  clear(options: Pick<SystemDownloadRequest, 'folder'>): Promise<void>;
  /** Deletes the files that lie loose in the app's cache, such as pictures of the gallery. */
  clearCache(): Promise<void>;
  start(options: SystemDownloadRequest): Promise<void>;
}>('SystemDownload');
