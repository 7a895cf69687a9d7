import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { amountText } from '../../../core/texts/money';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { Payment } from '../../../flows/payment';
import { DiscountEntry } from '../../../flows/payment/discount-entry';
import { Total } from '../../../widgets/total';
import type { NewVisit } from './new-visit';

/** What the visit costs, and what a discount and the patient's deposit take off. */
@Component({
  selector: 'app-visit-charge',
  imports: [DiscountEntry, Total, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div class="sheet">
      <app-total [label]="'charge_vReg' | translate" [amount]="visit.quote!.charge" />
      @if (visit.quote!.freeDeposit) {
        <app-total [label]="'deposit_used_vReg' | translate" [amount]="-deposit">
          @if (payment && !payment.isLocked) {
            <button type="button" (click)="changeDeposit.emit()">{{ 'edit_step' | translate }}</button>
          }
        </app-total>
      }
    </div>
    @if (visit.isDiscountDropped && !visit.discount) {
      <p class="notice waiting" role="status">{{ 'discount_dropped_vReg' | translate }}</p>
    }
    @if (payment && visit.quote!.charge > 0 && !payment.isLocked) {
      <app-discount-entry
        [charge]="amountText(visit.quote!.charge)"
        [payment]="payment"
        [(discount)]="visit.discount"
      />
    }
  `,
})
export class VisitCharge {
  @Input({ required: true }) visit!: NewVisit;
  /** What the patient's deposit pays of it, in hundredths. */
  @Input({ required: true }) deposit!: number;
  /** Without it, there is nothing to give a discount on. */
  @Input() payment?: Payment;
  /** The clerk wants to answer anew whether the deposit is used. */
  @Output() readonly changeDeposit = new EventEmitter<void>();
  protected readonly amountText = amountText;
}
