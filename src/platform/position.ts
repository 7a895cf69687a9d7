import { Geolocation } from '@capacitor/geolocation';

export const position = {
  async read(): Promise<{ latitude: number; longitude: number }> {
    return (await Geolocation.getCurrentPosition()).coords;
  },
};
