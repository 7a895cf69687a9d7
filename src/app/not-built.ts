import { Component } from '@angular/core';
import { JsonPipe } from '@angular/common';
import { IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import type { Params } from '../core/types';

/** Stands in for a page that does not exist yet, so that every way to it can be tried. */
@Component({
  selector: 'app-not-built',
  imports: [IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar, JsonPipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button /></ion-buttons>
        <ion-title>{{ name }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content class="ion-padding">
      <p>This page is not built yet.</p>
      <pre>{{ params | json }}</pre>
    </ion-content>
  `,
})
export class NotBuilt {
  name = '';
  params: Params = {};
}
