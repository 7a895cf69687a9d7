import { ChangeDetectionStrategy, Component } from '@angular/core';
import { CalendarComponent } from '../calendar/calendar';
import type { CalendarEvent } from '../calendar/days';
import { PAGE } from '../widgets/page';
import type { Opening } from './openings';

/** A time on a day, so many days from today. */
function at(days: number, hours: number, minutes = 0): Date {
  const now = new Date();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hours, minutes);
}

const eventsOfToday = (): CalendarEvent[] => [
  { title: 'Ward round', startTime: at(0, 8), endTime: at(0, 10), colorCode: 'teal' },
  { title: 'Layla Haddad', startTime: at(0, 9), endTime: at(0, 9, 20), colorCode: '#9a5b00' },
  { title: 'Call the laboratory', startTime: at(0, 9, 10), endTime: at(0, 9, 40), isTask: true },
  { title: 'Night shift', startTime: at(0, 22), endTime: at(1, 6), colorCode: '#b3261e' },
  { title: 'Training', startTime: at(1, 0), endTime: at(3, 0), allDay: true, colorCode: 'rebeccapurple' },
];

/** A calendar with events, and what it tells. */
@Component({
  selector: 'page-calendar-sample',
  imports: [CalendarComponent, PAGE],
  template: `
    <app-page-header [title]="title" />
    <ion-content>
      <calendar
        step="30"
        [scrollToHour]="7"
        [calendarMode]="calendarMode"
        [from]="from"
        [eventSource]="events"
        (onTitleChanged)="title = $event"
        (onTimeSelected)="tell('time', $event)"
        (onCurrentDateChanged)="tell('date', $event)"
        (onEventSelected)="told = $event.title"
      />
    </ion-content>
    <ion-footer class="actions">
      <p role="status">{{ told }}</p>
    </ion-footer>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    calendar {
      height: 100%;
      background: var(--surface);
    }
  `,
})
export class CalendarSample {
  calendarMode = 'month';
  from = 'appt';

  protected readonly events = eventsOfToday();
  protected title = '';
  protected told = '';

  protected tell(what: string, date: Date): void {
    this.told = `${what} ${date.toString().slice(0, 21)}`;
  }
}

const sample = (name: string, calendarMode: string, from: string): Opening => ({
  name,
  page: CalendarSample,
  params: { calendarMode, from },
});

export const CALENDAR_OPENINGS: Opening[] = [
  sample('Months for appointments', 'month', 'appt'),
  sample('Months', 'month', 'plain'),
  sample('Weeks for appointments', 'week', 'appt'),
  sample('Weeks', 'week', 'plain'),
  sample('Days', 'day', 'plain'),
];
