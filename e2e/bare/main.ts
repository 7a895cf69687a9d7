// The same frame without the app: what Angular and Ionic alone take. Built for `npm run bench`.
import { ChangeDetectionStrategy, Component, provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { IonApp, IonContent, IonInput, provideIonicAngular } from '@ionic/angular';

@Component({
  selector: 'my-app',
  imports: [IonApp, IonContent, IonInput],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<ion-app><ion-content><ion-input label="Mobile number" /></ion-content></ion-app>',
})
class Bare {}

void bootstrapApplication(Bare, {
  providers: [provideZoneChangeDetection({ eventCoalescing: true }), provideIonicAngular({ mode: 'md' })],
});
