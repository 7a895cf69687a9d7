import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { Resource } from '../core/state/resource';

addIcons({ locationOutline });

/** Stands in the place of a page's work while the user is too far from the selected facility; else shows nothing. */
@Component({
  selector: 'block-app',
  imports: [IonButton, IonIcon, IonSpinner, TranslatePipe],
  template: `
    @if (resource.isLocating && !resource.allow) {
      <div role="status">
        <ion-spinner aria-hidden="true" />
        <p>{{ 'locating_block' | translate }}</p>
      </div>
    } @else if (!resource.allow) {
      <div role="alert">
        <ion-icon name="location-outline" aria-hidden="true" />
        <h2>{{ 'not_at_this_place_block' | translate }}</h2>
        <p>{{ 'go_to_facility_block' | translate }}</p>
        <ion-button fill="outline" (click)="resource.checkLocation()">
          {{ 'check_again_sign' | translate }}
        </ion-button>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    div {
      display: grid;
      justify-items: center;
      gap: var(--space-3);
      padding: 64px var(--space-5);
      text-align: center;
    }
    ion-icon {
      padding: var(--space-4);
      border-radius: 50%;
      background: var(--warn-soft);
      color: var(--warn);
      font-size: 48px;
    }
    h2 {
      font-size: var(--text-l);
      font-weight: 650;
    }
    p {
      margin: 0;
      color: var(--ink-soft);
    }
  `,
})
export class BlockApp {
  readonly resource = inject(Resource);
}
