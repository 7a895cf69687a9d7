import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonItem,
  IonLabel,
  IonList,
  IonNav,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { Opener } from '../app/pages';
import { useLanguage } from '../core/texts/labels';
import { Resource } from '../core/state/resource';
import { OPENINGS, type Opening } from './openings';

/** Every opening by its name, and what the last one gave back. */
@Component({
  selector: 'page-opening-list',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonItem,
    IonLabel,
    IonList,
    IonTitle,
    IonToolbar,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title>Workbench</ion-title>
        <ion-buttons slot="end">
          <ion-button (click)="speak('en')">English</ion-button>
          <ion-button (click)="speak('ar')">العربية</ion-button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-list>
        @for (opening of openings; track opening) {
          <ion-item button (click)="open(opening)">
            <ion-label>{{ opening.name }}</ion-label>
          </ion-item>
        }
      </ion-list>
    </ion-content>
    <ion-footer class="actions">
      <pre role="status" class="ltr" tabindex="0" [attr.aria-label]="answered">{{ result }}</pre>
    </ion-footer>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    pre {
      max-height: 20vh;
      margin: 0;
      overflow: auto;
    }
  `,
})
export class OpeningList {
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);
  private readonly resource = inject(Resource);

  readonly openings = OPENINGS;
  /** The opening that gave the result. */
  answered = '';
  result = '';

  speak(lang: string): void {
    void useLanguage(this.resource, lang);
  }

  async open({ name, page, params, as, cssClass, settings }: Opening): Promise<void> {
    this.result = '';
    Object.assign(this.resource, settings);
    if (typeof page !== 'string') return void (await this.nav.push(page as never, params));
    if (as === 'page') return this.opener.push(this.nav, page, params);
    const answer =
      as === 'popover'
        ? await this.opener.popover(page, params, { cssClass })
        : await this.opener.modal(page, params);
    this.answered = name;
    this.result = JSON.stringify(answer, null, 1) ?? 'nothing';
  }
}
