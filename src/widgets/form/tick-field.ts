import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Control } from './control';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

/** Something that is so or is not; a required one must be ticked. */
@Component({
  selector: 'app-tick-field',
  imports: [Control, FieldFrame],
  template: `
    <app-field-frame [field]="this" class="beside">
      <input
        #box
        type="checkbox"
        [appControl]="this"
        [checked]="!!value"
        (change)="take(box.checked)"
        (blur)="leave()"
      />
    </app-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: block;
    }
    input {
      width: 22px;
      height: 22px;
      margin: 0;
      margin-inline-start: var(--space-4);
      accent-color: var(--accent);
    }
  `,
})
export class TickField extends FormField<boolean> {
  protected override get isEmpty(): boolean {
    return !this.value;
  }
}
