import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ToastController } from '@ionic/angular/toast-controller';

/** What `Dialogs` shows with; a file of its own, so that the first screen need not wait for it. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  readonly alerts = inject(AlertController);
  readonly toasts = inject(ToastController);
  readonly covers = inject(LoadingController);
}
