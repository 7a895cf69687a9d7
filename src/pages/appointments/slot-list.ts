import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { partsOfDay } from './book-appointment/booking';

/** The free times of a day, mornings and afternoons apart. */
@Component({
  selector: 'app-slot-list',
  imports: [TranslatePipe],
  template: `
    @for (part of parts; track part.isMorning) {
      <h3 class="soft">{{ (part.isMorning ? 'morning_bappt' : 'afternoon_bappt') | translate }}</h3>
      <div class="slots">
        @for (start of part.starts; track start) {
          <button type="button" [attr.aria-pressed]="start === time" (click)="slot.emit(start)">
            {{ start }}
          </button>
        }
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    h3 {
      margin: var(--space-3) var(--space-4) 0;
    }
    .slots {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(76px, 1fr));
      gap: var(--space-2);
      padding: var(--space-2) var(--space-3);
    }
    button {
      min-height: var(--tap);
      border: 1px solid var(--line);
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--ink);
      font: inherit;
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
    button[aria-pressed='true'] {
      border-color: var(--accent);
      background: var(--accent);
      color: white;
    }
  `,
})
export class SlotList {
  /** HH:mm */
  @Input({ required: true }) set starts(starts: readonly string[]) {
    this.parts = partsOfDay(starts);
  }
  /** The chosen one. */
  @Input() time?: string;
  @Output() readonly slot = new EventEmitter<string>();

  protected parts: ReturnType<typeof partsOfDay> = [];
}
