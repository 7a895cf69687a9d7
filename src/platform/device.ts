import { Capacitor } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { log } from './log';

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

/** The identifier of a browser that keeps none. */
const unkept = crypto.randomUUID();

/** Who this phone is. In a browser the identifier is made once and kept, where the browser lets it. */
export const device = {
  async uuid(): Promise<string | undefined> {
    try {
      return (await Device.getId()).identifier || undefined;
    } catch (failure) {
      log('There is no lasting identifier', failure);
      return this.isPhone ? undefined : unkept;
    }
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
