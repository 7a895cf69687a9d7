import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { oneLine } from '../../../core/texts/one-line';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { DiaryDay } from './board';
import { DiaryCard, type CardWish } from './diary-card';
import type { Place } from './place-booker';

/** A practitioner's day: its times with who is booked into them, the free ones, and who comes on top of them. */
@Component({
  selector: 'app-day-plan',
  imports: [DiaryCard, TranslatePipe],
  templateUrl: './day-plan.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './day-plan.css',
})
export class DayPlan {
  @Input({ required: true }) day!: DiaryDay;
  /** Whose day it is. */
  @Input({ required: true }) practitioner!: string;
  /** The user may fill free times. */
  @Input({ required: true }) mayBook!: boolean;
  @Input({ required: true }) mayOverBook!: boolean;
  @Output() readonly book = new EventEmitter<Place>();
  @Output() readonly wish = new EventEmitter<CardWish>();

  protected readonly oneLine = oneLine;

  /** A full day takes a few more. */
  protected get isOverBookable(): boolean {
    const { places, slots } = this.day;
    const isFull = !slots.some(({ isFree }) => isFree);
    return this.mayOverBook && isFull && !!places?.availableOverBookingSlots;
  }
}
