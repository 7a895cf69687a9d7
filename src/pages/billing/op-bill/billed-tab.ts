import { ChangeDetectionStrategy, Component, EventEmitter, Output, inject } from '@angular/core';
import type { Bill } from '../../../core/records/bill';
import { cancelReceipt } from '../../../core/records/bill-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { sameKey } from '../../../core/server/same-key';
import { deed } from '../../../flows/deed';
import { GivenBack } from '../../../widgets/given-back';
import { PAGE } from '../../../widgets/page';
import { BillList } from './bill-list';
import { HistoryTab } from './history-tab';
import { OpenedBill } from './opened-bill';

/** The settled bills of a patient, to print, to look through, and to cancel. */
@Component({
  selector: 'app-billed-tab',
  imports: [BillList, GivenBack, OpenedBill, PAGE],
  templateUrl: './billed-tab.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './bill-tab.css',
})
export class BilledTab extends HistoryTab {
  private readonly dialogs = inject(Dialogs);
  protected readonly isSettled = true;
  /** A payment was taken back: its bill is to be settled again. */
  @Output() readonly unsettled = new EventEmitter<void>();
  protected readonly cancelling = deed(cancelReceipt, () => this.patient, {
    of: ({ receiptNo }) => receiptNo,
  });
  /** The receipt that is to be cancelled. */
  protected receiptNo = '';
  /** A receipt that was cancelled just now, with what the patient gets back. */
  returned?: { receiptNo: string; amount?: string };

  protected open(): void {
    this.returned = undefined;
    this.close();
  }

  protected async showMenu(bill: Bill): Promise<void> {
    const code = await this.opener.modal('FlagMore', this.menuOf(bill, 'BILLOPTIONS'));
    if (code === 'PRINT') await this.print(bill);
    if (code === 'CANCEL') this.opened = bill;
    if (code === 'CANCELRPT') await this.askToCancel(bill);
  }

  private async askToCancel({ billNo, receiptNo = '', ...bill }: Bill): Promise<void> {
    const question = this.resource.label('cancel_receipt_question_opBl');
    const agreed = await this.dialogs.ask({
      about: this.patient,
      message: question.replace('{receipt}', receiptNo).replace('{bill}', billNo),
      buttons: [
        { text: this.resource.label('keep_receipt_opBl'), value: false, cancel: true },
        { text: this.resource.label('cancel_receipt_fMore'), value: true },
      ],
    });
    if (!agreed) return;
    const { cashCounter, resourceId } = this.resource;
    const own = cashCounter?.users.find(({ LoginBy }) => sameKey(LoginBy, resourceId));
    this.receiptNo = receiptNo;
    await this.cancel({
      facilityId: bill.facilityId ?? this.resource.facilityId,
      patientId: bill.patientId ?? this.patient.patientId,
      receiptNo,
      cashCounterCode: own?.cashCounterCode ?? null,
    });
  }

  /** Takes the payment back; without a receipt, the one before that got no answer. */
  protected async cancel(receipt?: Parameters<typeof this.cancelling.do>[0]): Promise<void> {
    const saved = await this.cancelling.do(receipt);
    if (saved.end === 'running' || saved.end === 'unanswered') return;
    if (saved.end === 'done') {
      this.returned = { receiptNo: this.receiptNo, amount: saved.reply.data?.cancelledReceiptAmount };
      this.unsettled.emit();
    }
    // Somebody else may have taken it back.
    await this.load();
  }
}
