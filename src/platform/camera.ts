import { Camera, CameraDirection, CameraResultType, CameraSource } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { chooseFile } from './files';
import { log } from './log';
import { systemDownload } from './system-download';

export type PictureSource = 'camera' | 'library';

export interface PictureOptions {
  source: PictureSource;
  /** The largest size in pixels; a larger picture is scaled down in its proportions. */
  width: number;
  height: number;
  format?: 'jpeg' | 'png';
  /** Of a JPEG, up to 100. */
  quality?: number;
  /** Whether the phone offers to crop the picture first. */
  edit?: boolean;
  /** Whether the camera on the screen's side is preferred. */
  front?: boolean;
}

/** What the phone's camera service says of a capture that the user gave up. */
const CANCELLED = 'User cancelled photos app';
const NO_EDITOR = 'Unable to edit image';

/** Whether the phone has an app to crop with. Without one, the service loses a picture that is to be cropped. */
let hasEditor = true;

export const camera = {
  /**
   * One picture as a data address: an image shows it as it is, and `fileOf` makes the file to upload.
   * Gives nothing when the user cancels, and fails when there is no picture to have.
   */
  async take(options: PictureOptions): Promise<string | undefined> {
    const picture = await (Capacitor.isNativePlatform() ? fromPhone(options) : fromBrowser(options));
    return picture && (await scaled(picture, options));
  },
};

export async function fileOf(address: string): Promise<Blob> {
  return (await fetch(address)).blob();
}

async function fromPhone(options: PictureOptions): Promise<Blob | undefined> {
  try {
    return await capture(options);
  } finally {
    await deletePictures();
  }
}

async function capture(options: PictureOptions): Promise<Blob | undefined> {
  try {
    const photo = await Camera.getPhoto({
      source: options.source === 'camera' ? CameraSource.Camera : CameraSource.Photos,
      direction: options.front ? CameraDirection.Front : CameraDirection.Rear,
      resultType: CameraResultType.DataUrl,
      allowEditing: options.edit && hasEditor,
      quality: 100,
      width: options.width,
      height: options.height,
    });
    return await fileOf(photo.dataUrl!);
  } catch (problem) {
    const { message } = problem as Error;
    if (message === CANCELLED) return undefined;
    if (message !== NO_EDITOR || !hasEditor) throw problem;
    hasEditor = false;
    return capture(options);
  }
}

/** The camera service leaves behind what was cropped, was to be cropped, or could not be read. */
async function deletePictures(): Promise<void> {
  try {
    await systemDownload.clear({ folder: 'Pictures' });
    await systemDownload.clearCache();
  } catch (failure) {
    log('A picture may be left on the phone', failure);
  }
}

function fromBrowser({ source, front }: PictureOptions): Promise<File | undefined> {
  return chooseFile('image/*', source === 'camera' ? (front ? 'user' : 'environment') : undefined);
}

/** Phones and browsers give pictures of any size and kind; this makes them what was asked for. */
async function scaled(
  picture: Blob,
  { width, height, format = 'jpeg', quality = 75 }: PictureOptions,
): Promise<string> {
  const image = await createImageBitmap(picture);
  const scale = Math.min(1, width / image.width, height / image.height);
  const canvas = document.createElement('canvas');
  // A very thin picture keeps a side.
  canvas.width = Math.max(1, Math.round(image.width * scale));
  canvas.height = Math.max(1, Math.round(image.height * scale));
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  // A JPEG shows what is transparent as black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  return canvas.toDataURL(`image/${format}`, quality / 100);
}
