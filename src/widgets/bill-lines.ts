import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { BillSheet } from '../core/records/bill-sheet';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { MoneyPipe } from '../core/texts/money.pipe';
import { Total } from './total';

/** What is on a bill: its services, and how its totals come about. */
@Component({
  selector: 'app-bill-lines',
  imports: [MoneyPipe, Total, TranslatePipe],
  template: `
    <div class="sheet">
      @for (line of bill.lines; track $index) {
        <div class="line">
          <bdi>{{ line.name }}</bdi>
          <span class="ltr">{{ line.charge | money }}</span>
        </div>
      }
    </div>
    <div class="sheet">
      <app-total [label]="'Total_charges_unset_service_opBl' | translate" [amount]="bill.charges" />
      @if (bill.discount) {
        <app-total [label]="'Total_discount_unset_service_opBl' | translate" [amount]="-bill.discount" />
      }
      @if (bill.deposit) {
        <app-total
          [label]="'Adjusted_from_deposit_unset_service_opBl' | translate"
          [amount]="-bill.deposit"
        />
      }
      @if (bill.rounding) {
        <app-total [label]="'rounding_opBl' | translate" [amount]="bill.rounding" />
      }
      @if (bill.paid) {
        <app-total [label]="'paid_opBl' | translate" [amount]="-bill.paid" />
      }
      @if (bill.outstanding !== undefined) {
        <app-total [label]="'outstanding_opBl' | translate" [amount]="bill.outstanding" main />
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './bill-lines.css',
})
export class BillLines {
  @Input({ required: true }) bill!: BillSheet;
}
