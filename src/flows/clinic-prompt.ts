import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '../core/texts/translate.pipe';
import type { ClinicDay } from './clinic-day';

/** Stands in the place of a clinic's day as long as none is chosen. */
@Component({
  selector: 'app-clinic-prompt',
  imports: [IonButton, TranslatePipe],
  template: `
    @if (clinicDay.state !== 'busy') {
      <h2>{{ 'Please_select_a_clinic_to_proceed_mApptN' | translate }}</h2>
      <ion-button fill="outline" (click)="clinicDay.choose()">
        {{ 'Select_clinic_mApptN' | translate }}
      </ion-button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      padding: 64px var(--space-5);
      text-align: center;
    }
    h2 {
      margin: 0;
      font-size: var(--text-l);
      font-weight: 650;
    }
  `,
})
export class ClinicPrompt {
  @Input({ required: true }) clinicDay!: ClinicDay;
}
