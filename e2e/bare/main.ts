// The same frame without the app: what Angular and Ionic alone take. Built for `npm run bench`.
import { ChangeDetectionStrategy, Component, provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { IonApp, IonContent, provideIonicAngular } from '@ionic/angular';

@Component({
  selector: 'my-app',
  imports: [IonApp, IonContent],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ion-app>
      <ion-content>
        <button (click)="rows = all">List</button>
        <ul>
          @for (row of rows; track row) {
            <li>
              <strong>Row {{ row }}</strong> <span>of a long list</span>
            </li>
          }
        </ul>
      </ion-content>
    </ion-app>
  `,
})
class Bare {
  protected readonly all = Array.from({ length: 800 }, (_, at) => at + 1);
  protected rows: number[] = [];
}

void bootstrapApplication(Bare, {
  providers: [provideZoneChangeDetection({ eventCoalescing: true }), provideIonicAngular({ mode: 'md' })],
});
