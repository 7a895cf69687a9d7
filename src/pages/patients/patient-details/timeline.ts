import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { TimelineVisit } from '../patient-calls';
import { byYear, iconOf } from './history';

/** Appointments and visits by year; a tap on one opens what else is known of it. */
@Component({
  selector: 'app-timeline',
  imports: [TranslatePipe],
  templateUrl: './timeline.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './timeline.css',
})
export class Timeline {
  years: ReturnType<typeof byYear> = [];
  readonly showDate = showDate;
  readonly iconOf = iconOf;

  @Input({ required: true }) set visits(visits: TimelineVisit[]) {
    this.years = byYear(visits);
  }
}
