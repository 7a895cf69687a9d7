import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import type { FormContent } from '../../core/forms/form-record';
import { summaryOf } from '../../core/forms/prescription';
import { GeneralService } from '../../core/state/general-service';
import { Resource } from '../../core/state/resource';
import { oneLine } from '../../core/texts/one-line';

/** A prescription in a few lines. */
@Component({
  selector: 'app-prescription',
  template: `
    @for (line of lines; track $index) {
      <span class="soft">{{ line }}</span>
    }
  `,
  styles: `
    :host,
    span {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Prescription {
  @Input({ required: true }) form?: FormContent;
  private readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);

  protected get lines(): string[] {
    const { fieldNames } = this.generalService;
    return summaryOf(this.form, fieldNames, (label) => this.resource.label(label)).map(oneLine);
  }
}
