import { Capacitor } from '@capacitor/core';
import { Geolocation } from '@capacitor/geolocation';

let asking: Promise<unknown> | undefined;

/** Android tells only whoever asks for the exact place more than where the phone is by two kilometres. */
const askForExactPlace = () =>
  (asking ??= Geolocation.requestPermissions({ permissions: ['location'] }).catch(
    () => (asking = undefined),
  ));

export const position = {
  async read(): Promise<{ latitude: number; longitude: number }> {
    if (Capacitor.isNativePlatform()) await askForExactPlace();
    return (await Geolocation.getCurrentPosition()).coords;
  },
};
