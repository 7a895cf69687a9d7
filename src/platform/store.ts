import { Preferences } from '@capacitor/preferences';
import { log } from './log';

// The group without a prefix: keys stand on the phone as the app names them.
const ready = Preferences.configure({ group: 'NativeStorage' });

/** What the phone would not keep, because it is full or forbids it; lasts until the app ends. */
const unkept = new Map<string, string>();

/** The phone's key-value store. It outlives the app's restart, where the phone lets it; it never fails. */
export const store = {
  async get(key: string): Promise<string | undefined> {
    try {
      await ready;
      return unkept.get(key) ?? (await Preferences.get({ key })).value ?? undefined;
    } catch (failure) {
      log('The phone gives no stored values', failure);
      return undefined;
    }
  },
  async set(key: string, value: string): Promise<void> {
    try {
      await ready;
      await Preferences.set({ key, value });
      unkept.delete(key);
    } catch (failure) {
      log('The phone keeps no more values', failure);
      // Else the value before would come back after a restart.
      await this.remove(key);
      unkept.set(key, value);
    }
  },
  async remove(key: string): Promise<void> {
    unkept.delete(key);
    try {
      await ready;
      await Preferences.remove({ key });
    } catch (failure) {
      log('The phone forgets no values', failure);
    }
  },
  /** A stored JSON text, read; nothing when it is absent or broken. */
  async getJson<T>(key: string): Promise<T | undefined> {
    try {
      return JSON.parse((await this.get(key)) ?? 'null') ?? undefined;
    } catch {
      return undefined;
    }
  },
};
