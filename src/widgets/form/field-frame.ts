import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { AnyField } from './form-field';

/** The look of every field: its label, the mark of a needed one, the field itself, and what is wrong with it. */
@Component({
  selector: 'app-field-frame',
  template: `
    <label [attr.for]="field.id" [id]="field.id + '-label'" [class.needed]="field.required"
      ><bdi>{{ field.label }}</bdi></label
    >
    <ng-content />
    @if (field.error; as error) {
      <p class="error" [id]="field.id + '-error'">{{ error }}</p>
    }
  `,
  styleUrl: './field-frame.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class.wrong]': '!!field.error' },
})
export class FieldFrame {
  @Input({ required: true }) field!: AnyField;
}
