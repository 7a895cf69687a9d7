import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { cameraOutline, documentTextOutline } from 'ionicons/icons';
import { patientOf } from '../../../core/records/appointment';
import { isOpen } from '../../../core/records/visit';
import { ageAndSex } from '../../../core/screen/about';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { DiaryEntry } from './board';

addIcons({ cameraOutline, documentTextOutline });

/** What the user wants of a card: its menu, the patient's record, or their photo or documents. */
export interface CardWish {
  what: 'menu' | 'record' | 'PHOTO' | 'DOC';
  entry: DiaryEntry;
}

/** Somebody who is booked: who they are, whether they are here, and more when it is opened. */
@Component({
  selector: 'app-diary-card',
  imports: [IonIcon, TranslatePipe],
  templateUrl: './diary-card.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './diary-card.css',
  host: { '[class]': 'entry.row.bookingType' },
})
export class DiaryCard {
  @Input({ required: true }) entry!: DiaryEntry;
  @Output() readonly wish = new EventEmitter<CardWish>();

  protected isOpened = false;
  protected readonly showDate = showDate;

  protected ask(what: CardWish['what']): void {
    this.wish.emit({ what, entry: this.entry });
  }

  protected get about(): string {
    return ageAndSex(patientOf(this.entry.row));
  }

  protected get born(): string {
    return showDate(patientOf(this.entry.row).dob);
  }

  protected get since(): string {
    return showDate(this.entry.visit?.visitDateTime, 'time');
  }

  protected get isHere(): boolean {
    return !!this.entry.visit && isOpen(this.entry.visit);
  }
}
