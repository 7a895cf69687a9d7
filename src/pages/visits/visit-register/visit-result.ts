import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { MODE_NAMES, type PaymentIn } from '../../../core/records/payment';
import { Resource } from '../../../core/state/resource';
import { amountText, shownAmount } from '../../../core/texts/money';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { LabelKey } from '../../../core/texts/labels';
import { Outcome, type Fact } from '../../../widgets/outcome';
import type { NewVisit } from './new-visit';
import { payable } from './quote';

/** How the new visit was billed and paid. */
@Component({
  selector: 'app-visit-result',
  imports: [Outcome, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-outcome
      [title]="'visit_created_vReg' | translate"
      [main]="['paid_opBl', money(visit.created!.paidAmount)]"
      [facts]="facts"
    />
    @if (visit.created!.encounterId && resource.permission.placeOrder) {
      <div class="sheet">
        <button type="button" class="list-row onward" (click)="order.emit()">
          {{ 'raise_order_button_vReg' | translate }}
        </button>
      </div>
    }
  `,
})
export class VisitResult {
  @Input({ required: true }) visit!: NewVisit;
  @Output() readonly order = new EventEmitter<void>();
  protected readonly resource = inject(Resource);

  protected get facts(): Fact[] {
    const { billNo, billAmount, unused } = this.visit.created!;
    const { advance, mode } = this;
    const { discount, deposit } = payable(this.visit.quote!, this.visit.discount);
    return [
      ['mode_of_payment_label_vReg', mode && this.resource.label(mode)],
      ['Payment_reference_label_vReg', advance && (advance.settlementDocRef || '-')],
      ['Transaction_number_label_vReg', advance && (advance.transactionId || '-')],
      ['paid_beyond_pay', unused ? this.money(amountText(unused)) : undefined],
      ['bill_number_vReg', billNo],
      ['charge_vReg', this.money(billAmount)],
      ['discount_pay', this.less(discount)],
      ['deposit_used_vReg', this.less(deposit)],
    ];
  }

  protected money(amount: string | number | undefined): string {
    const shown = shownAmount(amount);
    return shown && `${this.resource.currency} ${shown}`;
  }

  private less(amount: number): string | undefined {
    return amount ? `- ${this.resource.currency} ${amountText(amount)}` : undefined;
  }

  private get advance(): PaymentIn<'ON'> | undefined {
    const payment = this.visit.created?.payment;
    return payment?.paymentType === 'ON' ? payment : undefined;
  }

  /** Insured visits say so; others name the way in which they were paid, if there was anything to pay. */
  private get mode(): LabelKey | undefined {
    const { payer, created } = this.visit;
    if (payer.type === 'O') return 'Ins_payment_label_vReg';
    const type = created?.payment.paymentType;
    if (payer.type !== 'C' || !type) return undefined;
    return MODE_NAMES[type];
  }
}
