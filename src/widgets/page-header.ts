import { Component, Input } from '@angular/core';
import { IonBackButton, IonButtons, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

/** The bar at the top of a page: the way back, the title, and what the page puts at its end. */
@Component({
  selector: 'app-page-header',
  imports: [IonBackButton, IonButtons, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ng-content select="[start]"><ion-back-button text="" /></ng-content>
        </ion-buttons>
        <ion-title>{{ title }}</ion-title>
        <ion-buttons slot="end"><ng-content select="[end]" /></ion-buttons>
      </ion-toolbar>
      <ng-content />
    </ion-header>
  `,
  styles: `
    :host {
      display: block;
      z-index: 10;
    }

    /* The frame shows it in a header that stands right below the page only. */
    :host-context(.can-go-back) ion-back-button {
      display: block;
    }
  `,
})
export class PageHeader {
  @Input() title: string | undefined = '';
}
