/*
 * Lays out one day as equal rows between two hours and keeps its all-day events apart. The base
 * class asks periodOf for the day of each slide; there placeEvents measures the timed events in
 * rows, and each goes to the row it begins in. Row times, event places and the scroll position all
 * count from startHour with hourParts rows to an hour, so they must change together.
 */
import { DatePipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input, TemplateRef } from '@angular/core';
import {
  addDays,
  eventsOn,
  placeEvents,
  type CalendarRange,
  type DisplayEvent,
  type PlacedEvent,
} from './days';
import { initPositionScrollComponent } from './init-position-scroll';
import { PeriodView } from './period-view';
import { Slides } from './slides';

/** A part of an hour, with the events that begin in it. */
export interface HourRow {
  time: Date;
  /** Only the first row of an hour has one. */
  label: string;
  disabled: boolean;
  /**
   * An event that runs through several rows stands only in its first; its length tells how far it
   * reaches.
   */
  events: PlacedEvent[];
}

export interface Day {
  allDay: DisplayEvent[];
  rows: HourRow[];
}

/** Pixels that a row takes. */
const ROW = 40;

/** A day by its hours, with what overlaps side by side. */
@Component({
  selector: 'dayview',
  imports: [DatePipe, NgTemplateOutlet, Slides, initPositionScrollComponent],
  templateUrl: './day-view.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './day-view.css',
  host: { class: 'dayview', '[style.--row.px]': 'height' },
})
export class DayViewComponent extends PeriodView<Day> {
  @Input() dayviewAllDayEventTemplate?: TemplateRef<{ displayEvent: DisplayEvent }>;
  @Input() dayviewNormalEventTemplate?: TemplateRef<{ displayEvent: DisplayEvent }>;
  @Input() formatHourColumn = 'j';
  @Input() formatDayTitle = 'MMMM dd, yyyy';
  @Input() allDayLabel = 'all day';
  /** Rows in an hour. */
  @Input() hourParts = 1;
  @Input() scrollToHour = 0;
  @Input() preserveScrollPosition = false;
  @Input() startHour = 0;
  @Input() endHour = 24;
  @Input() spaceBetween = 0;

  protected readonly height = ROW;
  private scrolledTo?: number;

  protected get initScrollPosition(): number {
    // A position once told wins, even 0, hence no `||`. Before that, hour 9 in a day from 8 with
    // two rows an hour gives (9 - 8) * 2 * 40 = 80 pixels.
    return this.scrolledTo ?? (this.scrollToHour - this.startHour) * this.hourParts * ROW;
  }

  protected setScrollPosition(position: number): void {
    this.scrolledTo = position;
  }

  /** A tap on a free place. */
  protected select({ time, disabled }: HourRow): void {
    if (!disabled) this.onTimeSelected.emit(time);
  }

  protected move = addDays;

  protected titleOf(date: Date): string {
    return this.text('title', date, this.formatDayTitle);
  }

  protected rangeOf(date: Date): CalendarRange {
    const day = addDays(date, 0);
    // Both are the same midnight, so that show finds no new range when only the time of day
    // differs.
    return { startTime: day, endTime: day };
  }

  protected periodOf(date: Date): Day {
    const { startHour, endHour, hourParts } = this;
    const placed = placeEvents(this.eventSource, date, { startHour, endHour, hourParts });
    const rows = Array.from({ length: (endHour - startHour) * hourParts }, (_, at): HourRow => {
      // Minutes from midnight, which Date turns into hours: from hour 8 with two rows an hour, row
      // 3 gives (16 + 3) * 60 / 2 = 570, or 09:30.
      const minutes = ((startHour * hourParts + at) * 60) / hourParts;
      const time = new Date(date.getFullYear(), date.getMonth(), date.getDate(), 0, minutes);
      return {
        time,
        label: at % hourParts ? '' : this.text('hour', time, this.formatHourColumn),
        disabled: !!this.markDisabled?.(time),
        events: placed.filter(({ start }) => Math.floor(start) === at),
      };
    });
    // placeEvents drops these, so they are picked here, whatever hours are shown.
    const allDay = eventsOn(this.eventSource, date).filter((event) => event.allDay);
    return { allDay: allDay.map((event) => ({ event })), rows };
  }
}
