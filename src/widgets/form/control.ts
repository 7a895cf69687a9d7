import { Directive, Input } from '@angular/core';
import type { AnyField } from './form-field';

/** Ties the browser's own control to the field around it: its label, and what is wrong with it. */
@Directive({
  selector: 'input[appControl], textarea[appControl]',
  host: {
    '[id]': 'field.id',
    '[disabled]': 'field.disabled',
    '[attr.aria-invalid]': '!!field.error || null',
    '[attr.aria-required]': 'field.required || null',
    '[attr.aria-describedby]': "field.error ? field.id + '-error' : null",
  },
})
export class Control {
  @Input({ required: true, alias: 'appControl' }) field!: AnyField;
}
