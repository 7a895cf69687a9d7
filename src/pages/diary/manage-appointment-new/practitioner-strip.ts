import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDown, chevronUp } from 'ionicons/icons';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { BoardPractitioner } from './board';

addIcons({ chevronDown, chevronUp });

/** Whose day shows, and who else works in the clinic, each with how much of the day is free. */
@Component({
  selector: 'app-practitioner-strip',
  imports: [IonIcon, TranslatePipe],
  templateUrl: './practitioner-strip.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './practitioner-strip.css',
  host: { class: 'sheet' },
})
export class PractitionerStrip {
  @Input({ required: true }) practitioners!: readonly BoardPractitioner[];
  @Input({ required: true }) chosen?: BoardPractitioner;
  @Output() readonly choose = new EventEmitter<BoardPractitioner>();

  /** Until somebody is chosen, the list stands open by itself. */
  protected isOpen = false;

  protected take(practitioner: BoardPractitioner): void {
    this.isOpen = false;
    this.choose.emit(practitioner);
  }
}
