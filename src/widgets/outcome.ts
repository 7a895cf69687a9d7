import { Component, Input } from '@angular/core';
import type { LabelKey } from '../core/texts/labels';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** What was done just now, and the facts by which it is found again: `[['receipt_no_opBl', 'DP/345'], …]`. */
@Component({
  selector: 'app-outcome',
  imports: [TranslatePipe],
  template: `
    <p role="status">{{ title }}</p>
    <dl>
      @for (fact of facts; track $index) {
        @if (fact[1]) {
          <dt>{{ fact[0] | translate }}</dt>
          <dd>
            <bdi>{{ fact[1] }}</bdi>
          </dd>
        }
      }
    </dl>
  `,
  styleUrl: './outcome.css',
  host: { class: 'sheet' },
})
export class Outcome {
  @Input({ required: true }) title!: string;
  /** A fact without a value is left out. */
  @Input({ required: true }) facts!: readonly (readonly [name: LabelKey, value: string | undefined])[];
}
