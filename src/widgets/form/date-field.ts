import { ChangeDetectionStrategy, Component, ElementRef, Input, ViewChild } from '@angular/core';
import { showDate } from '../../core/texts/dates';
import { Control } from './control';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

/**
 * A day, kept as YYYY-MM-DD and shown as 02/01/2027 on every phone; the phone's own picker chooses it. As `kind`
 * says, also a day with its time (YYYY-MM-DDTHH:mm) or a time alone (HH:mm).
 */
@Component({
  selector: 'app-date-field',
  imports: [Control, FieldFrame],
  template: `
    <app-field-frame [field]="this">
      <div class="day" [class.time]="kind === 'time'">
        <span class="ltr" aria-hidden="true">{{ shown }}</span>
        <input
          #input
          [type]="kind"
          [appControl]="this"
          [min]="min"
          [max]="max"
          [value]="value ?? ''"
          (change)="take(input.value)"
          (blur)="leave()"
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
  @Input() kind: 'date' | 'datetime-local' | 'time' = 'date';
  @ViewChild('input', { static: true }) private readonly input!: ElementRef<HTMLInputElement>;

  protected get shown(): string {
    if (this.kind === 'time') return this.value ?? '';
    return showDate(this.value, this.kind === 'date' ? 'field' : 'dateTime');
  }

  /** Shows what the page holds again, after it has refused another value. */
  putBack(): void {
    this.input.nativeElement.value = this.value ?? '';
  }

  pickAgain(): void {
    try {
      this.input.nativeElement.showPicker();
    } catch {
      // Older web views only open it at a tap.
    }
  }
}
