import { Component, Input, inject } from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonIcon, IonNav, IonTitle, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowBack } from 'ionicons/icons';
import { goBack } from '../core/screen/leaving';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ arrowBack });

/** The bar at the top of a page: the way back, the title, and what the page puts at its end. */
@Component({
  selector: 'app-page-header',
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ng-content select="[start]">
            <ion-button class="back" (click)="back()" [attr.aria-label]="'back_header' | translate">
              <ion-icon slot="icon-only" name="arrow-back" />
            </ion-button>
          </ng-content>
        </ion-buttons>
        <ion-title
          ><bdi>{{ title }}</bdi></ion-title
        >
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

    /* A long name is cut at its own end, whatever the direction of the page. */
    bdi {
      display: block;
      overflow: hidden;
      text-align: match-parent;
      text-overflow: ellipsis;
    }

    .back {
      display: none;
    }

    :host-context(.can-go-back) .back {
      display: block;
    }
  `,
})
export class PageHeader {
  private readonly nav = inject(IonNav);
  @Input() title: string | undefined = '';

  protected back(): void {
    void goBack(this.nav);
  }
}
