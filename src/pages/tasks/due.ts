import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import dayjs from 'dayjs';
import { showDate, timeFromNow } from '../../core/texts/dates';
import { TranslatePipe } from '../../core/texts/translate.pipe';

/** How urgent something is. The last hour before it is due is of its own kind. */
export type Urgency = 'overdue' | 'soon' | 'later';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

/** When the minute began: what is due is looked at anew with each. */
export const thisMinute = (): number => Math.floor(Date.now() / MINUTE) * MINUTE;

/** Nothing where no time is set. */
export function urgencyOf(dueBy: string | undefined, now: number): Urgency | undefined {
  if (!dueBy) return undefined;
  const left = dayjs(dueBy).valueOf() - now;
  if (left < 0) return 'overdue';
  return left > 0 && left < HOUR ? 'soon' : 'later';
}

/** When a task is due: how long ago for a late one, else by when. */
@Component({
  selector: 'app-due-badge',
  imports: [TranslatePipe],
  template: `
    @switch (urgency) {
      @case ('overdue') {
        <span class="chip refused" role="img" [attr.aria-label]="('overdue_tF' | translate) + ' ' + ago"
          ><bdi>{{ ago }}</bdi></span
        >
      }
      @case ('soon') {
        <span class="chip waiting"
          >{{ 'by_todo' | translate }}&nbsp;<bdi>{{ time }}</bdi></span
        >
      }
      @case ('later') {
        <span class="later"
          >{{ 'by_todo' | translate }}&nbsp;<bdi>{{ time }}</bdi></span
        >
      }
    }
  `,
  styles: `
    :host {
      flex: none;
      font-size: var(--text-s);
      font-variant-numeric: tabular-nums;
      white-space: nowrap;
    }
    .refused {
      background: var(--bad);
      color: white;
    }
    .waiting::before {
      content: '';
      display: inline-block;
      width: 1.1em;
      height: 1.1em;
      margin-inline-end: var(--space-1);
      background: currentColor;
      mask: url('../../../node_modules/ionicons/dist/svg/time.svg') center / contain no-repeat;
      vertical-align: -0.2em;
    }
    .later {
      color: var(--ink-soft);
    }
  `,
  // A list has hundreds of these; they change with the minute.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DueBadge {
  @Input({ required: true }) by?: string;
  @Input({ required: true }) now!: number;

  protected get urgency(): Urgency | undefined {
    return urgencyOf(this.by, this.now);
  }

  protected get ago(): string {
    return timeFromNow(this.by, this.now);
  }

  protected get time(): string {
    const isToday = showDate(this.by, 'day') === showDate(this.now, 'day');
    return showDate(this.by, isToday ? 'time' : 'dayTime');
  }
}
