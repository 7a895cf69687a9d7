import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';

export const screen = {
  /** Dark signs on the light status bar, and the splash picture gone. */
  async show(): Promise<void> {
    if (Capacitor.isNativePlatform()) {
      await Promise.allSettled([StatusBar.setStyle({ style: Style.Light }), SplashScreen.hide()]);
    }
  },
  /** Gives the screen back to the phone; the app stays as it is behind it. */
  async leave(): Promise<void> {
    if (Capacitor.isNativePlatform()) await App.minimizeApp();
  },
};
