import { ChangeDetectionStrategy, Component } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** A list that another page makes up; closes with the chosen row, or with `null` when the choice is taken back. */
@Component({
  selector: 'page-choose',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-chooser
      [choosing]="choosing"
      (picked)="close($event)"
      (takenBack)="close(null)"
      (closed)="close()"
    />
  `,
})
export class Choose {
  static readonly isSheet = true;
  readonly close = closer<unknown>();

  choosing!: Choosing<never>;
}
