import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

/** Shows what was picked, and asks the page to open its picker: `[value]` is the text of the picked row. */
@Component({
  selector: 'app-picker-field',
  imports: [FieldFrame, TranslatePipe],
  template: `
    <app-field-frame [field]="this">
      <button
        type="button"
        [id]="id"
        [disabled]="disabled"
        [attr.aria-labelledby]="id + '-label ' + id"
        [attr.aria-description]="required ? ('needed_form' | translate) : null"
        [attr.aria-describedby]="error ? id + '-error' : null"
        (click)="pick.emit($event)"
      >
        @if (isEmpty) {
          <span class="placeholder">{{ placeholder }}</span>
        } @else {
          <bdi>{{ value }}</bdi>
        }
      </button>
    </app-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './picker-field.css',
})
export class PickerField extends FormField {
  @Input() placeholder = '';
  @Output() readonly pick = new EventEmitter<Event>();
}
