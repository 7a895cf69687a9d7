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
  /** Deletes a folder of earlier downloads with everything in it. */
  clear(options: Pick<SystemDownloadRequest, 'folder'>): Promise<void>;
  start(options: SystemDownloadRequest): Promise<void>;
}>('SystemDownload');
