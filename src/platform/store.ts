import { Preferences } from '@capacitor/preferences';

// The group without a prefix: keys stand on the phone as the app names them.
const ready = Preferences.configure({ group: 'NativeStorage' });

/** The phone's key-value store. It outlives the app's restart. */
export const store = {
  async get(key: string): Promise<string | undefined> {
    await ready;
    return (await Preferences.get({ key })).value ?? undefined;
  },
  async set(key: string, value: string): Promise<void> {
    await ready;
    await Preferences.set({ key, value });
  },
  async remove(key: string): Promise<void> {
    await ready;
    await Preferences.remove({ key });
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
