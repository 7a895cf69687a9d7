import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { showDate } from '../../core/texts/dates';
import { Control } from './control';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

/** A day, kept as YYYY-MM-DD and shown as 02/01/2027 on every phone; the phone's own picker chooses it. */
@Component({
  selector: 'app-date-field',
  imports: [Control, FieldFrame],
  template: `
    <app-field-frame [field]="this">
      <div class="day">
        <span class="ltr" aria-hidden="true">{{ shown }}</span>
        <input
          #input
          type="date"
          [appControl]="this"
          [min]="min"
          [max]="max"
          [value]="value ?? ''"
          (change)="take(input.value)"
          (blur)="touched = true"
        />
      </div>
    </app-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrls: ['./input.css', './date-field.css'],
})
export class DateField extends FormField {
  @Input() min = '';
  @Input() max = '';

  protected get shown(): string {
    return showDate(this.value, 'field');
  }
}
