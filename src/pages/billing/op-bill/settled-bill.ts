import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnInit,
} from '@angular/core';
import { addIcons } from 'ionicons';
import { print } from 'ionicons/icons';
import { MODE_NAMES, type PaidBill, type PaymentFields } from '../../../core/records/payment';
import { Resource } from '../../../core/state/resource';
import { amountText, readAmount, shownAmount } from '../../../core/texts/money';
import { oneLine } from '../../../core/texts/one-line';
import { htmlPrinter } from '../../../flows/print';
import { Outcome, type Fact } from '../../../widgets/outcome';
import { PAGE } from '../../../widgets/page';

addIcons({ print });

/** A bill that was settled just now, and how it was paid. */
export interface Settled {
  bill: Partial<PaidBill>;
  paid: PaymentFields & { depositAdjAmount?: string };
  /** What was paid in advance beyond it, in hundredths. */
  unused: number;
}

/** What finds a payment again, or the parts that it was made in. */
function referencesOf(paid: PaymentFields, currency: string): Fact[] {
  switch (paid.paymentType) {
    case 'CR':
      return [
        ['card_digits_pay', paid.settlementDocRef],
        ['approval_number_pay', paid.bankCode],
      ];
    case 'CHQ':
      return [['cheque_number_pay', paid.settlementDocRef]];
    case 'ON':
    case 'PAYTM':
      return [
        ['payment_ref_label_unset_opBl', paid.settlementDocRef],
        ['transaction_no_label_unset_opBl', paid.transactionId],
      ];
    case 'ML':
      return paid.settlements.map((part) => [
        MODE_NAMES[part.settlementType],
        oneLine([part.settlementDocRef ?? undefined, `${currency} ${part.settlementAmount}`]),
      ]);
    default:
      return [];
  }
}

/** What came of a payment: its numbers, the paper to print, and the way to the next patient. */
@Component({
  selector: 'app-settled-bill',
  imports: [Outcome, PAGE],
  template: `
    <ion-content>
      <app-outcome [title]="'bill_settled_opBl' | translate" [main]="paid" [facts]="facts" />
    </ion-content>
    <ion-footer class="actions">
      <ion-button expand="block" (click)="print(settled.bill.printFormat, settled.bill.billNo ?? '')">
        <ion-icon slot="start" name="print" aria-hidden="true" />
        {{ 'Print_bill_cum_unset_opBl' | translate }}
      </ion-button>
      <ion-button expand="block" fill="clear" (click)="next.emit()">
        {{ 'next_patient_opBl' | translate }}
      </ion-button>
    </ion-footer>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './bill-tab.css',
})
export class SettledBill implements OnInit {
  @Input({ required: true }) settled!: Settled;
  @Output() readonly next = new EventEmitter<void>();
  private readonly resource = inject(Resource);
  protected readonly print = htmlPrinter();
  protected paid?: Fact;
  protected facts: Fact[] = [];

  ngOnInit(): void {
    const { bill, paid, unused } = this.settled;
    const { currency } = this.resource;
    const deposit = readAmount(paid.depositAdjAmount) ?? 0;
    const isPaidOut = (readAmount(bill.paidAmount) ?? 0) < 0;
    const amount = shownAmount(bill.paidAmount);
    this.paid = [isPaidOut ? 'paid_out_opBl' : 'paid_opBl', amount && `${currency} ${amount}`];
    this.facts = [
      ['bill_no_opBl', bill.billNo],
      ['receipt_no_opBl', bill.receiptNo],
      ['mode_of_payment_pay', paid.paymentType && this.resource.label(MODE_NAMES[paid.paymentType])],
      ...referencesOf(paid, currency),
      [
        'Adjusted_from_deposit_unset_service_opBl',
        deposit ? `${currency} ${amountText(deposit)}` : undefined,
      ],
      ['paid_beyond_pay', unused ? `${currency} ${amountText(unused)}` : undefined],
    ];
  }
}
