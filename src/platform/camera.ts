import { Camera, CameraDirection, CameraResultType, CameraSource } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { chooseFile } from './files';
import { log } from './log';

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

export const camera = {
  /**
   * One picture as a data address: an image shows it as it is, and `fileOf` makes the file to upload.
   * Gives nothing when the user cancels or there is no picture to have.
   */
  async take(options: PictureOptions): Promise<string | undefined> {
    try {
      const picture = await (Capacitor.isNativePlatform() ? fromPhone(options) : fromBrowser(options));
      return picture && (await scaled(picture, options));
    } catch (problem) {
      log('No picture', problem);
      return undefined;
    }
  },
};

export async function fileOf(address: string): Promise<Blob> {
  return (await fetch(address)).blob();
}

async function fromPhone({ source, width, height, edit, front }: PictureOptions): Promise<Blob> {
  const photo = await Camera.getPhoto({
    source: source === 'camera' ? CameraSource.Camera : CameraSource.Photos,
    direction: front ? CameraDirection.Front : CameraDirection.Rear,
    resultType: CameraResultType.Uri,
    allowEditing: edit,
    quality: 100,
    width,
    height,
  });
  return fileOf(photo.webPath!);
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
  canvas.width = Math.round(image.width * scale);
  canvas.height = Math.round(image.height * scale);
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  // A JPEG shows what is transparent as black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  return canvas.toDataURL(`image/${format}`, quality / 100);
}
