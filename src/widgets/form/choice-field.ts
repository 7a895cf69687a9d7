import { ChangeDetectionStrategy, Component, Input, booleanAttribute } from '@angular/core';
import { ChoiceBar, type Option } from '../choice-bar';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

/** One of a few choices that all are in sight. */
@Component({
  selector: 'app-choice-field',
  imports: [ChoiceBar, FieldFrame],
  template: `
    <app-field-frame [field]="this">
      <app-choice-bar
        [id]="id"
        [attr.aria-labelledby]="id + '-label'"
        [attr.aria-required]="required || null"
        [attr.aria-describedby]="error ? id + '-error' : null"
        [options]="options"
        [disabled]="disabled"
        [value]="value"
        (valueChange)="choose($event)"
      />
    </app-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: block;
    }
    app-choice-bar {
      margin: var(--space-1) var(--space-3) var(--space-3);
    }
  `,
})
export class ChoiceField<Value = string> extends FormField<Value> {
  @Input({ required: true }) options!: readonly Option<Value>[];

  /** Another tap takes the choice back. */
  @Input({ transform: booleanAttribute }) optional = false;

  protected choose(value: Value): void {
    this.take(this.optional && value === this.value ? (null as Value) : value);
  }
}
