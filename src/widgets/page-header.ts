import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonIcon, IonNav, IonTitle, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowBack, close } from 'ionicons/icons';
import { wayBack } from '../core/screen/leaving';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ arrowBack, close });

/**
 * The bar at the top of a page: the way back, the title, and what the page puts at its end. Over another page, the
 * way back is a cross.
 */
@Component({
  selector: 'app-page-header',
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ng-content select="[start]">
            <ion-button
              class="back"
              [class.over]="isOver"
              [attr.aria-label]="(isOver ? 'close_modal' : 'back_header') | translate"
              (click)="back()"
            >
              <ion-icon slot="icon-only" [name]="isOver ? 'close' : 'arrow-back'" aria-hidden="true" />
            </ion-button>
          </ng-content>
        </ion-buttons>
        <ion-title role="heading" aria-level="1"
          ><bdi>{{ title }}</bdi></ion-title
        >
        <ion-buttons slot="end"><ng-content select="[end]" /></ion-buttons>
      </ion-toolbar>
      <!-- Ionic notes each element that comes right into its header, and keeps it for good. -->
      <div><ng-content /></div>
    </ion-header>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: block;
      z-index: 10;
    }

    .back {
      display: none;
    }

    .over,
    :host-context(.can-go-back) .back {
      display: block;
    }
  `,
})
export class PageHeader {
  @Input() title: string | undefined = '';
  protected readonly isOver = !inject(IonNav, { optional: true });
  protected readonly back = wayBack();
}
