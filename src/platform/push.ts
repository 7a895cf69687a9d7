import { Capacitor } from '@capacitor/core';
import { PushNotifications } from '@capacitor/push-notifications';
import { log } from './log';

export const push = {
  /**
   * Registers this app for push messages; `onRegistered` gets the registration id. Fails in a browser, and on
   * Android without the sender id of a push service.
   */
  async register(senderId: string, onRegistered: (id: string) => void): Promise<void> {
    if (!Capacitor.isNativePlatform()) throw new Error('Push messages need the phone.');
    // Android ends an app that registers without a push service of its own.
    if (Capacitor.getPlatform() === 'android' && !senderId) throw new Error('There is no sender id.');
    await PushNotifications.removeAllListeners();
    await PushNotifications.addListener('registration', ({ value }) => onRegistered(value));
    await PushNotifications.addListener('registrationError', ({ error }) => log('Push registration', error));
    await PushNotifications.addListener('pushNotificationReceived', ({ id }) => log('Push message', id));
    // A phone whose user refuses notices is registered all the same: it hears of newer builds that way.
    await PushNotifications.requestPermissions();
    await PushNotifications.register();
  },
};
