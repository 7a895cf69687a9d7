import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { ellipsisVertical } from 'ionicons/icons';
import type { TimelineVisit } from '../../core/records/history-calls';
import { showDate } from '../../core/texts/dates';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { byYear, iconOf } from './history';

addIcons({ ellipsisVertical });

/** Appointments and visits by year; a tap on one opens what else is known of it. */
@Component({
  selector: 'app-timeline',
  imports: [IonIcon, TranslatePipe],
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
  /** As the rest of the page tells the time. */
  @Input() clock: 'clock' | 'time' = 'clock';
  /** What can be done to one of them is wanted. Only a page that listens offers something. */
  @Output() readonly more = new EventEmitter<TimelineVisit>();
}
