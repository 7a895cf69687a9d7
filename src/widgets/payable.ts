import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { Resource } from '../core/state/resource';
import { amountText } from '../core/texts/money';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** What is to be paid, large, above the action that leads there; below zero, the patient is paid out. */
@Component({
  selector: 'app-payable',
  imports: [TranslatePipe],
  template: `
    {{ (amount < 0 ? 'to_pay_out_pay' : 'to_pay_pay') | translate }}
    <strong>{{ resource.currency }} {{ text }}</strong>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'payable' },
})
export class Payable {
  /** In hundredths. */
  @Input({ required: true }) amount!: number;
  protected readonly resource = inject(Resource);

  protected get text(): string {
    return amountText(Math.abs(this.amount));
  }
}
