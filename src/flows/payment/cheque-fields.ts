import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { Opener } from '../../app/pages';
import { showDate } from '../../core/texts/dates';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';
import type { Cheque } from './ways';

/** Number, date, bank and branch of a cheque. */
@Component({
  selector: 'app-cheque-fields',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div class="sheet">
      <app-text-field kind="digits" [label]="'cheque_number_pay' | translate" [(value)]="cheque.chequeNo" />
      <app-date-field [label]="'cheque_date_pay' | translate" [max]="today" [(value)]="cheque.chequeDate" />
      <app-picker-field
        [label]="'bank_pay' | translate"
        [placeholder]="'choose_bank_pay' | translate"
        [value]="cheque.bankName"
        (pick)="pickBank()"
      />
      <app-text-field kind="name" [label]="'branch_pay' | translate" [(value)]="cheque.branch" />
    </div>
  `,
})
export class ChequeFields {
  @Input({ required: true }) cheque!: Cheque;
  private readonly opener = inject(Opener);
  protected readonly today = showDate(new Date(), 'day');

  protected async pickBank(): Promise<void> {
    const bank = await this.opener.modal('SearchBank', { bankCode: this.cheque.bankCode });
    if (bank) this.cheque.take(bank);
  }
}
