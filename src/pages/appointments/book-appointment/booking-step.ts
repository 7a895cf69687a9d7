import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle, createOutline, ellipseOutline, radioButtonOn } from 'ionicons/icons';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

addIcons({ checkmarkCircle, createOutline, ellipseOutline, radioButtonOn });

/** The heading of a step: to do, open, or done with what was chosen and a way to change it. */
@Component({
  selector: 'app-booking-step',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <ion-icon
      [name]="
        state === 'done' ? 'checkmark-circle' : state === 'open' ? 'radio-button-on' : 'ellipse-outline'
      "
      aria-hidden="true"
    />
    <div class="text">
      <h2>{{ title }}</h2>
      @if (state === 'done') {
        <ng-content />
      }
    </div>
    @if (state === 'done' && mayEdit) {
      <ion-button
        fill="clear"
        [attr.aria-label]="('change_bappt' | translate) + ' ' + title"
        (click)="edit.emit()"
      >
        <ion-icon slot="icon-only" name="create-outline" aria-hidden="true" />
      </ion-button>
    }
  `,
  styleUrl: './booking-step.css',
  host: { '[class]': 'state' },
})
export class BookingStep {
  @Input({ required: true }) title!: string;
  @Input({ required: true }) state!: 'todo' | 'open' | 'done';
  @Input() mayEdit = true;
  @Output() readonly edit = new EventEmitter<void>();
}
