import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  LOCALE_ID,
  Output,
  TemplateRef,
  inject,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import type { Subscription } from 'rxjs';
import { CalendarService } from './calendar-service';
import type { CalendarEvent, CalendarRange, DisplayEvent } from './days';
import { DayViewComponent } from './day-view';
import { MonthViewApptComponent, MonthViewComponent, type CellContext } from './month-view';
import type { DateFormatter } from './period-view';
import { WeekViewApptComponent, WeekViewComponent } from './week-view';

/** Minutes that a row of the day view can stand for. */
export enum Step {
  QuarterHour = 15,
  HalfHour = 30,
  Hour = 60,
}

type EventTemplate = TemplateRef<{ displayEvent: DisplayEvent }>;

/**
 * A month, a week or a day, to look at and to choose a day in:
 * `<calendar (onTimeSelected)="take($event)" />`. Templates that the host gives stand in the place of its own.
 */
@Component({
  selector: 'calendar',
  imports: [
    DayViewComponent,
    MonthViewApptComponent,
    MonthViewComponent,
    WeekViewApptComponent,
    WeekViewComponent,
  ],
  providers: [CalendarService],
  templateUrl: './calendar.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './calendar.css',
})
export class CalendarComponent implements OnInit, OnDestroy {
  private readonly calendarService = inject(CalendarService);

  /** The views show the period that holds it; without one, that of today. */
  @Input() set currentDate(date: Date | undefined) {
    this.calendarService.currentDate = date;
  }
  get currentDate(): Date | undefined {
    return this.calendarService.currentDate;
  }
  @Input() eventSource: readonly CalendarEvent[] = [];
  @Input() calendarMode = 'month';
  /** "appt" for the views in which appointments are looked for. */
  @Input() from = 'appt';
  /** Minutes for each row of the day view. */
  @Input() step: Step | string = Step.Hour;
  @Input() startHour: number | string = 0;
  @Input() endHour: number | string = 24;

  // Dates in the letters of Unicode.
  @Input() formatDay = 'd';
  @Input() formatDayHeader = 'EEE';
  @Input() formatDayTitle = 'MMMM dd, yyyy';
  @Input() formatWeekTitle = 'MMM d yyyy';
  @Input() formatMonthTitle = 'MMMM yyyy';
  @Input() formatWeekViewDayHeader = 'd';
  @Input() formatWeekViewDay = 'EEE d MMMM yyyy';
  @Input() formatHourColumn = 'j';
  @Input() locale = inject(LOCALE_ID);
  @Input() dateFormatter?: DateFormatter;

  /** The days on which months and weeks begin, from 0 for Sunday. */
  @Input() startingDayMonth = 0;
  @Input() startingDayWeek = 0;
  @Input() showEventDetail = true;
  @Input() allDayLabel = 'all day';
  @Input() noEventsLabel = 'No Events';
  @Input() queryMode = 'local';
  /** Whether a month that comes into sight has a day marked at once. */
  @Input() autoSelect: boolean | string = true;
  @Input() markDisabled?: (date: Date) => boolean;
  @Input() dir = '';
  @Input() scrollToHour = 0;
  @Input() preserveScrollPosition = false;
  @Input() lockSwipeToPrev = false;
  @Input() lockSwipes = false;
  @Input() spaceBetween = 0;
  @Input() hideCalendar = false;

  @Input() monthviewDisplayEventTemplate?: TemplateRef<CellContext>;
  @Input() monthviewInactiveDisplayEventTemplate?: TemplateRef<CellContext>;
  @Input() monthviewEventDetailTemplate?: TemplateRef<unknown>;
  @Input() weekviewAllDayEventTemplate?: EventTemplate;
  @Input() weekviewNormalEventTemplate?: EventTemplate;
  @Input() dayviewAllDayEventTemplate?: EventTemplate;
  @Input() dayviewNormalEventTemplate?: EventTemplate;

  /** The user has moved to another date. */
  @Output() readonly onCurrentDateChanged = new EventEmitter<Date>();
  @Output() readonly onRangeChanged = new EventEmitter<CalendarRange>();
  @Output() readonly onEventSelected = new EventEmitter<CalendarEvent>();
  /** The user has tapped a day or a time. */
  @Output() readonly onTimeSelected = new EventEmitter<Date>();
  @Output() readonly onTitleChanged = new EventEmitter<string>();

  protected hourParts = 1;
  private moves?: Subscription;

  ngOnInit(): void {
    this.autoSelect &&= String(this.autoSelect) !== 'false';
    this.hourParts = 60 / Number(this.step);
    this.startHour = parseInt(String(this.startHour), 10);
    this.endHour = parseInt(String(this.endHour), 10);
    this.calendarService.queryMode = this.queryMode;
    this.moves = this.calendarService.currentDateChangedFromChildren$.subscribe((date) => {
      this.currentDate = date;
      this.onCurrentDateChanged.emit(date);
    });
  }

  ngOnDestroy(): void {
    this.moves?.unsubscribe();
  }
}
