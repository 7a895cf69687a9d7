/*
 * Shows weeks as seven days with their events, and the events of one active day below them. The
 * base class builds a week for each slide through periodOf and rebuilds them when the first day of
 * the range changes. A tap moves the active mark within the week on screen, then passes the day to
 * select, which publishes it and tells the host. The two components differ only in a flag that
 * decides how past days and taps are treated.
 */
import { DatePipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Directive, Input, TemplateRef } from '@angular/core';
import { addDays, daysFromWeek, eventsOn, isSameDay, type CalendarRange, type DisplayEvent } from './days';
import { PeriodView } from './period-view';
import { Slides } from './slides';

export interface WeekDay {
  date: Date;
  /** The number of the day, and the text that its cell shows for it. */
  dtm: number;
  label: string;
  full: string;
  active: boolean;
  /**
   * Worked out when the week is built; today doesn't count as past.
   */
  isPast: boolean;
  disabled: boolean;
  hasTask: boolean;
  /**
   * An event without isTask counts as an appointment, so a day with events has at least one of the
   * two marks.
   */
  hasAppt: boolean;
  events: DisplayEvent[];
}

export interface Week {
  dayHeaders: WeekDay[];
}

@Directive()
abstract class Weeks extends PeriodView<Week> {
  @Input() weekviewAllDayEventTemplate?: TemplateRef<{ displayEvent: DisplayEvent }>;
  @Input() weekviewNormalEventTemplate?: TemplateRef<{ displayEvent: DisplayEvent }>;
  @Input() formatWeekTitle = 'MMM d yyyy';
  @Input() formatWeekViewDay = 'EEE d MMMM yyyy';
  @Input() formatWeekViewDayHeader = 'd';
  @Input() startingDayWeek = 0;
  @Input() spaceBetween = 0;

  /**
   * Where it is true, past days can't be selected and a tap anywhere on a day makes it active.
   */
  protected abstract readonly isForAppointments: boolean;

  select({ date, isPast, disabled }: WeekDay): void {
    if (disabled || (this.isForAppointments && isPast)) return;
    // The date is published and its week shown before the host hears of the choice, so a handler
    // finds the view up to date.
    this.publish(date);
    this.onTimeSelected.emit(date);
  }

  setActive(days: WeekDay[], day: WeekDay): void {
    // Changes the days in place: show keeps the built weeks while the date stays in the same one,
    // so periodOf would not move the mark.
    for (const other of days) other.active = other === day;
  }

  /** In the plain view, only a tap on its number makes a day the active one; a key counts as such a tap. */
  protected tap({ detail: taps, target }: MouseEvent, days: WeekDay[], day: WeekDay): void {
    // A click made by a key has a detail of 0, and its target may lie outside the number.
    const isOnNumber = !taps || !!(target as Element).closest('.number');
    if (this.isForAppointments || isOnNumber) this.setActive(days, day);
    this.select(day);
  }

  /** They stand below their week. */
  protected get eventsOfActiveDay(): DisplayEvent[] {
    // The middle slide is the week in sight. ngDoCheck fills the views before the template is
    // drawn, so the entry exists by then.
    return this.views[1]!.dayHeaders.find(({ active }) => active)?.events ?? [];
  }

  protected move(date: Date, count: number): Date {
    return addDays(date, 7 * count);
  }

  protected titleOf(date: Date): string {
    // Taken from the first day, so the title stays the same through the week: for 2 January 2027
    // with weeks from Sunday it names 27 December 2026.
    return this.text('title', this.rangeOf(date).startTime, this.formatWeekTitle);
  }

  protected rangeOf(date: Date): CalendarRange {
    const dates = daysFromWeek(date, this.startingDayWeek, 7);
    return { startTime: dates[0]!, endTime: dates[6]! };
  }

  protected periodOf(shown: Date): Week {
    // The weeks before and after are built from dates seven days off, so each has the same weekday
    // active as the middle one.
    const dayHeaders = daysFromWeek(shown, this.startingDayWeek, 7).map((date): WeekDay => {
      const events = eventsOn(this.eventSource, date);
      return {
        date,
        dtm: date.getDate(),
        label: this.text('day', date, this.formatWeekViewDayHeader),
        full: this.text('dayHeader', date, this.formatWeekViewDay),
        active: isSameDay(shown, date),
        isPast: this.isPast(date),
        disabled: !!this.markDisabled?.(date),
        hasTask: events.some(({ isTask }) => isTask),
        hasAppt: events.some(({ isTask }) => !isTask),
        events: events.map((event) => ({ event })),
      };
    });
    return { dayHeaders };
  }
}

/** Weeks whose days have coloured dots for their events. */
@Component({
  selector: 'weekview',
  imports: [DatePipe, NgTemplateOutlet, Slides],
  templateUrl: './week-view.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './grid.css',
  host: { class: 'weekview' },
})
export class WeekViewComponent extends Weeks {
  protected readonly isForAppointments = false;
}

/** Weeks that mark the days with tasks and with appointments. */
@Component({
  selector: 'weekview-appt',
  imports: [DatePipe, NgTemplateOutlet, Slides],
  templateUrl: './week-view.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './grid.css',
  host: { class: 'weekview' },
})
export class WeekViewApptComponent extends Weeks {
  protected readonly isForAppointments = true;
}
