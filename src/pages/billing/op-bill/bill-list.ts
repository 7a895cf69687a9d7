import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  booleanAttribute,
} from '@angular/core';
import type { Bill } from '../../../core/records/bill';
import { showDate } from '../../../core/texts/dates';
import { hundredths } from '../../../core/texts/money';
import { oneLine } from '../../../core/texts/one-line';
import { MoneyPipe } from '../../../core/texts/money.pipe';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

/** A patient's bills: a tap opens one, the control at its end offers what else can be done with it. */
@Component({
  selector: 'app-bill-list',
  imports: [MoneyPipe, TranslatePipe],
  template: `
    @let more = 'bill_options_opBl' | translate;
    @let payOut = (owed ? 'to_pay_out_pay' : 'paid_out_opBl') | translate;
    @let registration = 'Registration_msg_opBl' | translate;
    @for (bill of bills; track bill.billNo) {
      <div class="bill">
        <button type="button" class="list-row" (click)="picked.emit(bill)">
          <span class="what">
            <bdi class="row-name">{{ bill.episodeType === 'R' ? registration : bill.clinicName }}</bdi>
            <span class="soft">{{ oneLine([bill.billNo, showDate(bill.billDate)]) }}</span>
          </span>
          @let amount = amountOf(bill);
          <span class="amounts">
            <strong class="ltr">{{ abs(amount) | money }}</strong>
            @if (amount < 0) {
              <span class="soft">{{ payOut }}</span>
            }
          </span>
        </button>
        <button
          type="button"
          class="more"
          [attr.aria-label]="more + ' ' + bill.billNo"
          (click)="menu.emit(bill)"
        ></button>
      </div>
    }
  `,
  styleUrl: './bill-list.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'sheet' },
})
export class BillList {
  @Input({ required: true }) bills!: readonly Bill[];
  /** Shows what is still to be paid, not the whole amount. */
  @Input({ transform: booleanAttribute }) owed = false;
  @Output() readonly picked = new EventEmitter<Bill>();
  @Output() readonly menu = new EventEmitter<Bill>();
  protected readonly showDate = showDate;
  protected readonly oneLine = oneLine;
  protected readonly abs = Math.abs;

  protected amountOf({ billOutStanding, billAmount }: Bill): number {
    return hundredths(this.owed ? billOutStanding : billAmount);
  }
}
