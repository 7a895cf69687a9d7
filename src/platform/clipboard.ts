import { Clipboard } from '@capacitor/clipboard';

export const clipboard = {
  /** Puts a text on the clipboard; tells whether the phone took it. */
  async copy(text: string): Promise<boolean> {
    try {
      await Clipboard.write({ string: text });
      return true;
    } catch {
      return false;
    }
  },
};
