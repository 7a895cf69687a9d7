import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { MoneyPipe } from '../core/texts/money.pipe';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** What is to be paid, large, above the action that leads there; below zero, the patient is paid out. */
@Component({
  selector: 'app-payable',
  imports: [MoneyPipe, TranslatePipe],
  template: `
    {{ (amount < 0 ? 'to_pay_out_pay' : 'to_pay_pay') | translate }}
    <strong>{{ absolute | money }}</strong>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'payable' },
})
export class Payable {
  /** In hundredths. */
  @Input({ required: true }) amount!: number;

  protected get absolute(): number {
    return Math.abs(this.amount);
  }
}
