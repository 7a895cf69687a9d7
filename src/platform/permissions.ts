import { device } from './device';
import { systemDownload } from './system-download';

/** Android's runtime permissions that the app asks for. Others come with their own plug-in's first use. */
export const phonePermissions = {
  async require(name: string): Promise<void> {
    if (name !== 'WRITE_EXTERNAL_STORAGE' || device.platform !== 'android') {
      throw new Error(`${name} cannot be asked for here.`);
    }
    const { storage } = await systemDownload.requestPermissions();
    if (storage !== 'granted') throw new Error(`${name} was refused.`);
  },
};
