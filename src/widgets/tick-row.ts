import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  booleanAttribute,
} from '@angular/core';
import { MoneyPipe } from '../core/texts/money.pipe';

/** Something that money is held or charged for, to be chosen: one alone of its list, or as many as there are. */
@Component({
  selector: 'app-tick-row',
  imports: [MoneyPipe],
  template: `
    <label class="list-row">
      <!-- The one that is chosen alone lets go at a second tap, too. -->
      <input
        [type]="alone ? 'radio' : 'checkbox'"
        [checked]="ticked"
        [disabled]="disabled"
        (click)="tapped.emit()"
      />
      <span class="what">
        <bdi class="row-name">{{ name }}</bdi>
        <bdi class="soft">{{ detail }}</bdi>
      </span>
      @if (amount) {
        <strong class="ltr">{{ amount | money }}</strong>
      }
    </label>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './tick-row.css',
})
export class TickRow {
  @Input({ required: true }) name!: string;
  @Input({ required: true }) detail!: string;
  @Input() amount?: string;
  @Input({ required: true }) ticked!: boolean;
  @Input({ transform: booleanAttribute }) alone = false;
  @Input({ transform: booleanAttribute }) disabled = false;
  @Output() readonly tapped = new EventEmitter<void>();
}
