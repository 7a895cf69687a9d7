import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';
import type { CardDetails } from './ways';

/** What the slip of a card payment says. */
@Component({
  selector: 'app-card-fields',
  imports: [FORM, TranslatePipe],
  template: `
    <app-text-field
      kind="digits"
      [maxLength]="4"
      [label]="'card_digits_pay' | translate"
      [(value)]="card.cardNo"
    />
    <app-text-field kind="digits" [label]="'approval_number_pay' | translate" [(value)]="card.approvalNo" />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: ':host { display: contents; }',
})
export class CardFields {
  @Input({ required: true }) card!: CardDetails;
}
