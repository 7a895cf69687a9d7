import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { MODE_NAMES, givenBack, type PaymentMode } from '../core/records/payment';
import type { LabelKey } from '../core/texts/labels';
import { shownAmount } from '../core/texts/money';
import { MoneyPipe } from '../core/texts/money.pipe';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** A bill or receipt that was cancelled, and what the patient gets back for it, as the server tells it. */
@Component({
  selector: 'app-given-back',
  imports: [MoneyPipe, TranslatePipe],
  template: `
    @if (what) {
      <p class="outcome">
        <span
          ><span class="ltr">{{ what }}</span> {{ 'is_cancelled_opBl' | translate }}</span
        >
      </p>
    }
    @for (part of parts; track $index) {
      <p class="part">
        {{ labelOf(part) | translate }}
        @if (names[part.mode]; as name) {
          ({{ name | translate }})
        }
        <strong class="ltr amount">{{ shownAmount(part.amount) | money }}</strong>
      </p>
    } @empty {
      <p class="part">{{ 'nothing_to_give_back_opBl' | translate }}</p>
    }
    @if (deposit) {
      <p class="part">
        {{ 'deposit_freed_opBl' | translate }}
        <strong class="ltr amount">{{ deposit | money }}</strong>
      </p>
    }
  `,
  styles: `
    .part {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      justify-content: space-between;
      gap: 0 var(--space-2);
      margin: 0;
      padding: var(--space-3) var(--space-4);
      background: var(--surface);
    }
    .amount {
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'sheet', role: 'status', style: 'display: block' },
})
export class GivenBack {
  /** The number of the bill or receipt; where the page says what is cancelled, nothing. */
  @Input() what?: string;
  /** "CA=300.00,CR=200.00" */
  @Input({ required: true }) amount?: string;
  /** What the patient's deposit had paid of it, in hundredths. */
  @Input() deposit?: number;
  protected readonly shownAmount = shownAmount;
  protected readonly names: Partial<Record<string, (typeof MODE_NAMES)[PaymentMode]>> = MODE_NAMES;

  protected get parts() {
    return givenBack(this.amount);
  }

  /** Cash and cards go back at once; all else waits on the refund page. What was paid out comes back. */
  protected labelOf({ mode, amount }: { mode: string; amount: string }): LabelKey {
    if (amount.startsWith('-')) return 'to_pay_pay';
    return mode === 'CA' || mode === 'CR' ? 'give_back_opBl' : 'to_refund_opBl';
  }
}
