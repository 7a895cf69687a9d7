import { Browser } from '@capacitor/browser';

export const browser = {
  /** Opens a web address outside the app; anything that is not http or https is left alone. */
  async open(address: string): Promise<void> {
    if (/^https?:\/\//i.test(address)) await Browser.open({ url: address });
  },
};
