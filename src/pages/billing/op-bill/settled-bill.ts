import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { addIcons } from 'ionicons';
import { print } from 'ionicons/icons';
import { MODE_NAMES, type PaidBill, type PaymentFields } from '../../../core/records/payment';
import { Resource } from '../../../core/state/resource';
import type { LabelKey } from '../../../core/texts/labels';
import { htmlPrinter } from '../../../flows/print';
import { PAGE } from '../../../widgets/page';

addIcons({ print });

/** A bill that was settled just now, and how it was paid. */
export interface Settled {
  bill: PaidBill;
  paid: PaymentFields;
}

/** What came of a payment: its numbers, the paper to print, and the way to the next patient. */
@Component({
  selector: 'app-settled-bill',
  imports: [PAGE],
  templateUrl: './settled-bill.html',
  styleUrls: ['./bill-tab.css', './settled-bill.css'],
})
export class SettledBill {
  @Input({ required: true }) settled!: Settled;
  @Output() readonly next = new EventEmitter<void>();
  protected readonly resource = inject(Resource);
  protected readonly print = htmlPrinter();
  protected readonly modes = MODE_NAMES;

  /** What finds the payment again. */
  protected get references(): [LabelKey, string | undefined][] {
    const { paid } = this.settled;
    if (!paid.paymentType || !paid.settlementDocRef) return [];
    const transaction = 'transactionId' in paid ? paid.transactionId : paid.bankCode;
    return [
      ['payment_ref_label_unset_opBl', paid.settlementDocRef],
      ['transaction_no_label_unset_opBl', transaction],
    ];
  }
}
