import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { Section } from '../../../core/forms/form-record';
import { markOf, normalRangeOf } from '../../../core/forms/measures';
import { readAnswer } from '../../../core/forms/reading';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Mark } from '../../../flows/forms/mark';

/** A measured value once more, with what is normal for it. */
@Component({
  selector: 'app-measure',
  imports: [Mark, TranslatePipe],
  template: `
    @if (value) {
      <strong
        ><bdi>{{ value }}</bdi></strong
      >
      <app-mark [mark]="markOf(section)" />
    }
    <ng-content />
    @if (normalRangeOf(section); as range) {
      <span class="soft">
        {{ 'Normal_Range_cform' | translate }} : <span class="ltr">({{ range.low }} - {{ range.high }})</span>
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: 0 var(--space-2);
      min-height: 1.4em;
      padding: 0 var(--space-4) 8px;
    }
    :host(.middle) {
      justify-content: center;
      margin: auto;
      padding: 0;
    }
    :host(:not(.middle)) .soft {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Measure {
  @Input({ required: true }) section!: Section;
  protected readonly markOf = markOf;
  protected readonly normalRangeOf = normalRangeOf;

  protected get value(): string {
    return readAnswer(this.section, () => '');
  }
}
