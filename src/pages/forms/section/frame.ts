import { ChangeDetectionStrategy, Component, Input, booleanAttribute } from '@angular/core';
import { FieldFrame } from '../../../widgets/form/field-frame';
import { FormField } from '../../../widgets/form/form-field';

/**
 * Makes a field of whatever stands inside it: `<app-frame #frame [label]="…" [value]="isAnswered || null">`. What
 * is inside names itself by `frame.id + '-label'`.
 */
@Component({
  selector: 'app-frame',
  imports: [FieldFrame],
  template: '<app-field-frame [field]="this" [class.beside]="beside"><ng-content /></app-field-frame>',
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: ':host { display: block; }',
})
export class Frame extends FormField<unknown> {
  /** The content stands in one line with the label. */
  @Input({ transform: booleanAttribute }) beside = false;
}
