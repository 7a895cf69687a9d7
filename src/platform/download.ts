import { device } from './device';
import { systemDownload } from './system-download';

/** Puts a file among the phone's downloads, which tell how it ended; a browser asks where it goes. */
export async function download(url: string, fileName: string): Promise<void> {
  if (device.platform === 'android') {
    await systemDownload.start({ url, title: fileName, folder: 'files', fileName });
    return;
  }
  const link = document.createElement('a');
  link.href = url;
  link.download = fileName;
  link.target = '_blank';
  link.click();
}
