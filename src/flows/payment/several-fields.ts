import { Component, Input, inject } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, trashOutline } from 'ionicons/icons';
import { Resource } from '../../core/state/resource';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';
import { CardFields } from './card-fields';
import type { Host } from './hosts';
import type { SeveralModes } from './ways';

addIcons({ add, trashOutline });

/** The cash share, the cards, and what they leave. */
@Component({
  selector: 'app-several-fields',
  imports: [CardFields, FORM, IonButton, IonIcon, TranslatePipe],
  template: `
    @let shares = several.shares;
    <div class="sheet">
      <app-text-field kind="digits" [label]="texts.cashShare | translate" [(value)]="several.cash" />
    </div>
    @for (card of several.cards; track card) {
      <div class="sheet card">
        <app-text-field
          kind="digits"
          [label]="'card_share_pay' | translate"
          [value]="card.amount ?? amountOf(shares.amounts[$index])"
          (valueChange)="card.amount = $event"
        />
        <app-card-fields [card]="card" />
        @if (several.cards.length > 1) {
          <button
            type="button"
            [attr.aria-label]="'remove_card_pay' | translate"
            (click)="several.removeCard(card)"
          >
            <ion-icon name="trash-outline" aria-hidden="true" />
          </button>
        }
      </div>
    }
    <div class="rest">
      @if (shares.balance) {
        <strong role="status">
          {{ (shares.balance > 0 ? texts.outstanding : texts.excess) | translate }}
          <span class="ltr">{{ resource.currency }} {{ shares.balance }}</span>
        </strong>
      }
      @if (shares.balance > 0) {
        <ion-button fill="clear" (click)="several.addCard()">
          <ion-icon slot="start" name="add" aria-hidden="true" />
          {{ texts.addCard | translate }}
        </ion-button>
      }
    </div>
  `,
  styles: `
    .card {
      position: relative;
    }
    .card button {
      position: absolute;
      inset-block-start: 0;
      inset-inline-end: 0;
      width: var(--tap);
      height: var(--tap);
      background: none;
      color: var(--ink-soft);
      font-size: 1.25rem;
    }
    .rest {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: var(--tap);
      margin-inline: var(--space-4);
    }
  `,
})
export class SeveralFields {
  @Input({ required: true }) several!: SeveralModes;
  @Input({ required: true }) texts!: Host['texts'];
  protected readonly resource = inject(Resource);

  protected amountOf(share = 0): string {
    return share ? String(share) : '';
  }
}
