import { ChangeDetectionStrategy, Component } from '@angular/core';
import { JsonPipe } from '@angular/common';
import { IonContent } from '@ionic/angular';
import type { Params } from '../core/state/types';
import { PageHeader } from '../widgets/page-header';

/** Stands in for a page that does not exist yet, so that every way to it can be tried. */
@Component({
  selector: 'app-not-built',
  imports: [IonContent, JsonPipe, PageHeader],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-page-header [title]="standsFor" />
    <ion-content class="ion-padding">
      <p>This page is not built yet.</p>
      <pre>{{ params | json }}</pre>
    </ion-content>
  `,
})
export class NotBuilt {
  standsFor = '';
  params: Params = {};
}
