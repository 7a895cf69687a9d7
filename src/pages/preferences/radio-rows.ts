import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { Option } from '../../widgets/choice-bar';

/** One of some choices, each on a line of its own. */
@Component({
  selector: 'app-radio-rows',
  template: `
    @for (option of options; track option.value) {
      <button
        type="button"
        class="list-row"
        role="radio"
        [attr.aria-checked]="option.value === value"
        (click)="valueChange.emit(option.value)"
      >
        <bdi>{{ option.text }}</bdi>
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .list-row {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
    }

    .list-row[aria-checked='true']::after {
      flex: none;
      width: 24px;
      height: 24px;
      background: var(--accent);
      content: '';
      mask: url('../../../node_modules/ionicons/dist/svg/checkmark-outline.svg') center / contain no-repeat;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { role: 'radiogroup', class: 'sheet' },
})
export class RadioRows {
  @Input({ required: true }) options!: readonly Option[];
  @Input() value?: string;
  @Output() readonly valueChange = new EventEmitter<string>();
}
