import { Capacitor } from '@capacitor/core';
import { Camera } from '@capacitor/camera';

/** Android's runtime permissions that the app asks for. Others come with their own plug-in's first use. */
export const phonePermissions = {
  async require(name: string): Promise<void> {
    if (name !== 'WRITE_EXTERNAL_STORAGE' || Capacitor.getPlatform() !== 'android') {
      throw new Error(`${name} cannot be asked for here.`);
    }
    const { photos } = await Camera.requestPermissions({ permissions: ['photos'] });
    if (photos !== 'granted' && photos !== 'limited') throw new Error(`${name} was refused.`);
  },
};
