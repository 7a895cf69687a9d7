import { Capacitor } from '@capacitor/core';
import { Device } from '@capacitor/device';

export interface DeviceRecord {
  uuid?: string;
  model?: string;
  platform?: string;
  version?: string;
  manufacturer?: string;
  isVirtual?: boolean;
  serial?: string;
  webViewVersion?: string;
}

/** Who this phone is. In a browser the identifier is made once and kept. */
export const device = {
  async uuid(): Promise<string | undefined> {
    return (await Device.getId()).identifier || undefined;
  },
  async info(): Promise<DeviceRecord> {
    const [info, uuid] = await Promise.all([Device.getInfo(), this.uuid()]);
    return {
      uuid,
      model: info.model,
      platform: info.platform,
      version: info.osVersion,
      manufacturer: info.manufacturer,
      isVirtual: info.isVirtual,
      webViewVersion: info.webViewVersion,
    };
  },
  get platform(): string {
    return Capacitor.getPlatform();
  },
  get isPhone(): boolean {
    return Capacitor.isNativePlatform();
  },
};
