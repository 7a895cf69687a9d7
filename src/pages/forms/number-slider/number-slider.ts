import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { Section } from '../../../core/forms/form-record';
import { numbersToPick } from '../../../core/forms/numbers';
import { closer } from '../../../core/screen/leaving';

/** The numbers of a section's range in one column, to tap one. */
@Component({
  selector: 'page-number-slider',
  template: `
    <div class="the-num-list">
      @for (number of numbers; track number) {
        <button type="button" class="list-row" (click)="close(number)">{{ number }}</button>
      }
    </div>
  `,
  styles: `
    .the-num-list {
      max-height: 150px;
      overflow-y: auto;
    }
    .list-row {
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NumberSlider {
  readonly close = closer<number>();

  data!: Section;

  private list?: number[];
  /** Made once: the list never changes while it is open. */
  protected get numbers(): number[] {
    return (this.list ??= numbersToPick(this.data));
  }
}
