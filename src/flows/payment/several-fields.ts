import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, trashOutline } from 'ionicons/icons';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';
import { CardFields } from './card-fields';
import type { Host } from './hosts';
import { MoneyPipe } from '../../core/texts/money.pipe';
import type { SeveralModes } from './ways';

addIcons({ add, trashOutline });

/** The cash share and the cards. */
@Component({
  selector: 'app-several-fields',
  imports: [MoneyPipe, CardFields, FORM, IonButton, IonIcon, TranslatePipe],
  template: `
    @let shares = several.shares;
    <div class="sheet">
      <app-text-field kind="number" [label]="texts.cashShare | translate" [(value)]="several.cash" />
    </div>
    @for (card of several.cards; track card) {
      <div class="sheet card">
        <app-text-field
          kind="number"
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
    @if (several.writtenOff; as amount) {
      <p class="notice">
        <span
          >{{ 'written_off_pay' | translate }} <strong class="ltr">{{ amount | money }}</strong></span
        >
      </p>
    }
    @if (shares.balance > 0) {
      <ion-button expand="block" fill="clear" (click)="several.addCard()">
        <ion-icon slot="start" name="add" aria-hidden="true" />
        {{ texts.addCard | translate }}
      </ion-button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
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
  `,
})
export class SeveralFields {
  @Input({ required: true }) several!: SeveralModes;
  @Input({ required: true }) texts!: Host['texts'];

  protected amountOf(share = 0): string {
    return share ? String(share) : '';
  }
}
