import { formatDate } from '@angular/common';
import {
  Directive,
  EventEmitter,
  Input,
  LOCALE_ID,
  Output,
  inject,
  type DoCheck,
  type OnChanges,
} from '@angular/core';
import { CalendarService } from './calendar-service';
import { addDays, type CalendarEvent, type CalendarRange } from './days';

/** The texts that a host makes itself; the others come by their patterns. */
export type DateFormatter = Partial<Record<'day' | 'dayHeader' | 'title' | 'hour', (date: Date) => string>>;

/** What all views of the calendar are: three periods on three slides, of which the middle one is in sight. */
@Directive()
export abstract class PeriodView<Period> implements OnChanges, DoCheck {
  @Input() eventSource: readonly CalendarEvent[] = [];
  @Input() markDisabled?: (date: Date) => boolean;
  @Input() locale = inject(LOCALE_ID);
  @Input() dateFormatter?: DateFormatter;
  @Input() dir = '';
  @Input() lockSwipeToPrev = false;
  @Input() lockSwipes = false;

  // The first of these come while the host is drawn, which must not change any more by then.
  @Output() readonly onRangeChanged = new EventEmitter<CalendarRange>(true);
  @Output() readonly onTitleChanged = new EventEmitter<string>(true);
  @Output() readonly onEventSelected = new EventEmitter<CalendarEvent>();
  @Output() readonly onTimeSelected = new EventEmitter<Date>();

  protected readonly service = inject(CalendarService);
  /** One for each slide. */
  views: Period[] = [];
  title = '';
  /** The date whose period is shown. */
  protected date = new Date();
  private range?: CalendarRange;

  /** A date that lies so many periods from another. */
  protected abstract move(date: Date, count: number): Date;
  protected abstract periodOf(date: Date): Period;
  protected abstract titleOf(date: Date): string;
  protected abstract rangeOf(date: Date): CalendarRange;

  /** All is drawn anew. */
  ngOnChanges(): void {
    this.views = [];
  }

  /** The host may have set another date. */
  ngDoCheck(): void {
    const wanted = this.service.currentDate ?? this.date;
    if (wanted !== this.date) this.views = [];
    if (!this.views.length) this.show(wanted);
  }

  /** A swipe or an arrow has brought another period into sight. */
  onSlideChanged(direction: number): void {
    this.publish(this.move(this.date, direction));
  }

  protected show(date: Date): void {
    const range = this.rangeOf(date);
    const isOther = +range.startTime !== Number(this.range?.startTime);
    this.date = date;
    if (isOther || !this.views.length)
      this.views = [-1, 0, 1].map((count) => this.periodOf(count ? this.move(date, count) : date));
    const title = this.titleOf(date);
    if (title !== this.title) this.onTitleChanged.emit((this.title = title));
    if (isOther) this.onRangeChanged.emit((this.range = range));
  }

  /** Tells the calendar of a date that the user has moved to, and shows its period. */
  protected publish(date: Date): void {
    this.service.currentDateChangedFromChildren$.next(date);
    this.show(date);
  }

  /** "j" is the hour as the language writes it, which Angular does not know. */
  protected text(kind: keyof DateFormatter, date: Date, pattern: string): string {
    const own = this.dateFormatter?.[kind];
    if (own) return own(date);
    if (pattern === 'j') return new Intl.DateTimeFormat(this.locale, { hour: 'numeric' }).format(date);
    return formatDate(date, pattern, this.locale);
  }

  /** What a screen reader says of a day. */
  protected full(date: Date): string {
    return formatDate(date, 'EEEE d MMMM yyyy', this.locale);
  }

  protected isPast(date: Date): boolean {
    return date < addDays(new Date(), 0);
  }
}
