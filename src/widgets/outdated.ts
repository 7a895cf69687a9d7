import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** Stands above rows that could not be brought up to date: others may have changed what they tell. */
@Component({
  selector: 'app-outdated',
  imports: [TranslatePipe],
  template: `
    @if (shown) {
      <p class="notice waiting">{{ 'outdated_mApptN' | translate }}</p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { role: 'status' },
})
export class Outdated {
  @Input({ required: true }) shown!: boolean;
}
