import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  type OnChanges,
} from '@angular/core';
import type { AvailabilityDay, PractitionerAvailability } from '../../../core/records/availability';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

export interface DayChoice {
  practitioner: PractitionerAvailability;
  day: string;
}

/** Practitioners against days, with the free slots of each; a tap chooses both. */
@Component({
  selector: 'app-availability-grid',
  imports: [TranslatePipe],
  templateUrl: './availability-grid.html',
  styleUrl: './availability-grid.css',
  // Forty practitioners for a month are more than a thousand cells.
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--days]': 'days.length' },
})
export class AvailabilityGrid implements OnChanges {
  @Input({ required: true }) practitioners!: PractitionerAvailability[];
  /** YYYY-MM-DD */
  @Input({ required: true }) days!: string[];
  @Output() readonly choose = new EventEmitter<DayChoice>();

  protected heads: { weekday: string; date: string; month: string; full: string }[] = [];
  /** Each practitioner's days in the order of the columns; none on a day off. */
  protected rows: { practitioner: PractitionerAvailability; cells: (AvailabilityDay | undefined)[] }[] = [];

  ngOnChanges(): void {
    this.heads = this.days.map((day) => ({
      weekday: showDate(day, 'shortWeekday'),
      date: showDate(day, 'dayOfMonth'),
      month: showDate(day, 'month'),
      full: `${showDate(day, 'weekday')} ${showDate(day)}`,
    }));
    this.rows = this.practitioners.map((practitioner) => {
      const days = new Map(practitioner.availDays.map((day) => [day.day, day]));
      return { practitioner, cells: this.days.map((day) => days.get(day)) };
    });
  }
}
