import { Component, Input } from '@angular/core';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

export interface Option<Value = string> {
  value: Value;
  text: string;
}

/** One of a few choices that all are in sight. */
@Component({
  selector: 'app-choice-field',
  imports: [FieldFrame],
  template: `
    <app-field-frame [field]="this">
      <div
        class="options"
        role="radiogroup"
        [attr.aria-labelledby]="id + '-label'"
        [attr.aria-describedby]="error ? id + '-error' : null"
      >
        @for (option of options; track option.value) {
          <button
            type="button"
            role="radio"
            [attr.aria-checked]="option.value === value"
            [disabled]="disabled"
            (click)="take(option.value)"
          >
            {{ option.text }}
          </button>
        }
      </div>
    </app-field-frame>
  `,
  styleUrl: './choice-field.css',
})
export class ChoiceField<Value = string> extends FormField<Value> {
  @Input({ required: true }) options!: readonly Option<Value>[];
}
