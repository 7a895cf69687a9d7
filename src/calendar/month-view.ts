import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Directive, Input, TemplateRef } from '@angular/core';
import {
  addMonths,
  daysFromWeek,
  eventsOn,
  isSameDay,
  monthOf,
  type CalendarEvent,
  type CalendarRange,
} from './days';
import { PeriodView } from './period-view';
import { Slides } from './slides';

export interface MonthDay {
  date: Date;
  /** What its cell shows, and what a screen reader says. */
  label: string;
  full: string;
  isPast: boolean;
  /** Today. */
  current: boolean;
  disabled: boolean;
  /** It can be chosen; the plain view marks the others. */
  active: boolean;
  /** Of the month before or after. */
  secondary: boolean;
  selected: boolean;
  hasEvent: boolean;
  events: CalendarEvent[];
}

/** Six weeks that hold a month. */
export interface MonthGrid {
  dates: MonthDay[];
  dayHeaders: string[];
  /** What each cell hands its template: the same object as long as the grid stands. */
  cells: CellContext[];
}

/** The day is entry `row * 7 + col` of `view.dates`. */
export interface CellContext {
  view: MonthGrid;
  row: number;
  col: number;
}

@Directive()
abstract class Months extends PeriodView<MonthGrid> {
  @Input() monthviewDisplayEventTemplate?: TemplateRef<CellContext>;
  @Input() monthviewInactiveDisplayEventTemplate?: TemplateRef<CellContext>;
  @Input() monthviewEventDetailTemplate?: TemplateRef<unknown>;
  @Input() formatDay = 'd';
  @Input() formatDayHeader = 'EEE';
  @Input() formatMonthTitle = 'MMMM yyyy';
  @Input() startingDayMonth = 0;
  @Input() showEventDetail = true;
  @Input() noEventsLabel = 'No Events';
  @Input() autoSelect = true;
  @Input() hideCalendar = false;

  selectedDate?: MonthDay;
  protected abstract readonly isForAppointments: boolean;
  protected readonly week = [0, 1, 2, 3, 4, 5, 6];

  /** A tap on a day, which also brings its month into sight. */
  select(day: MonthDay): void {
    if (!this.mayChoose(day)) return;
    this.selectedDate = day;
    this.publish(day.date);
    this.onTimeSelected.emit(day.date);
  }

  protected override show(date: Date): void {
    super.show(date);
    if (this.autoSelect) {
      this.selectedDate = this.views[1]!.dates.find(
        (day) => isSameDay(date, day.date) && this.mayChoose(day),
      );
    }
    const chosen = this.selectedDate?.date;
    for (const day of this.views.flatMap(({ dates }) => dates)) day.selected = isSameDay(chosen, day.date);
  }

  private mayChoose({ disabled, isPast }: MonthDay): boolean {
    return !disabled && !(this.isForAppointments && isPast);
  }

  /** The plain view shows past days like all others. */
  protected getHighlightClass(day: MonthDay): string {
    const { disabled, secondary, current, selected, hasEvent } = day;
    const classes = {
      'past-date': this.isForAppointments && day.isPast,
      'monthview-disabled': disabled,
      'text-muted': secondary,
      'monthview-current': current,
      'monthview-selectedCal': selected,
      'monthview-secondary-with-event': hasEvent && secondary,
      'monthview-primary-with-event': hasEvent && !secondary,
    };
    return Object.entries(classes)
      .flatMap(([name, holds]) => (holds ? name : []))
      .join(' ');
  }

  protected isTask = ({ isTask }: CalendarEvent): boolean => !!isTask;
  protected isAppointment = ({ isTask }: CalendarEvent): boolean => !isTask;

  protected move = addMonths;

  protected titleOf(date: Date): string {
    return this.text('title', monthOf(date), this.formatMonthTitle);
  }

  protected rangeOf(date: Date): CalendarRange {
    const dates = this.datesOf(date);
    return { startTime: dates[0]!, endTime: dates[41]! };
  }

  private datesOf(date: Date): Date[] {
    return daysFromWeek(monthOf(date), this.startingDayMonth, 42);
  }

  protected periodOf(month: Date): MonthGrid {
    const dates = this.datesOf(month).map((date): MonthDay => {
      const events = eventsOn(this.eventSource, date);
      const disabled = !!this.markDisabled?.(date);
      return {
        date,
        label: this.text('day', date, this.formatDay),
        full: this.full(date),
        isPast: this.isPast(date),
        current: isSameDay(new Date(), date),
        disabled,
        active: !disabled,
        secondary: date.getMonth() !== month.getMonth(),
        selected: false,
        hasEvent: events.length > 0,
        events,
      };
    });
    const dayHeaders = dates
      .slice(0, 7)
      .map(({ date }) => this.text('dayHeader', date, this.formatDayHeader));
    const view: MonthGrid = { dates, dayHeaders, cells: [] };
    view.cells = dates.map((_, at) => ({ view, row: Math.floor(at / 7), col: at % 7 }));
    return view;
  }
}

/** Months whose days have coloured dots for their events. */
@Component({
  selector: 'monthview',
  imports: [NgTemplateOutlet, Slides],
  templateUrl: './month-view.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './grid.css',
})
export class MonthViewComponent extends Months {
  protected readonly isForAppointments = false;
}

/** Months to choose the day of an appointment in: what has passed can't be chosen. */
@Component({
  selector: 'monthview-appt',
  imports: [NgTemplateOutlet, Slides],
  templateUrl: './month-view.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './grid.css',
})
export class MonthViewApptComponent extends Months {
  protected readonly isForAppointments = true;
}
