import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { alertCircleOutline, closeCircleOutline } from 'ionicons/icons';
import { closer } from '../../../core/screen/leaving';
import type { PatientInfo } from '../../../core/records/patient';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

addIcons({ alertCircleOutline, closeCircleOutline });

/** Tells of a patient's cover before a visit: their policy needs a decision, or they are not treated here. */
@Component({
  selector: 'page-eligible-check-pop',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <h2 class="row-name">
      <bdi>{{ patientInfo?.patientName }}</bdi>
    </h2>
    <p class="soft ltr">{{ patientInfo?.patientId }}</p>
    @switch (type) {
      @case ('LOCATE') {
        <ion-icon class="bad" name="close-circle-outline" aria-hidden="true" />
        <p>{{ 'this_patient_not_covered_for_treat_eliPop' | translate }}</p>
        <ion-button expand="block" (click)="close('CLOSE')">{{ 'close_eliPop' | translate }}</ion-button>
      }
      @case ('POLICY') {
        <ion-icon name="alert-circle-outline" aria-hidden="true" />
        <p>{{ 'policy_needs_decision_eliPop' | translate }}</p>
        @if (getDate(patientInfo?.policyExpiry); as expiry) {
          <p>
            {{ 'policy_expiry_eliPop' | translate }} <strong class="ltr">{{ expiry }}</strong>
          </p>
        }
        <div class="buttons">
          <ion-button fill="outline" (click)="close('CANCEL')">{{ 'cancel_eliPop' | translate }}</ion-button>
          <ion-button (click)="close('CONTINUE')">{{ 'Continue_reg' | translate }}</ion-button>
        </div>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './eligible-check-pop.css',
})
export class EligibleCheckPopPage {
  readonly close = closer<'CONTINUE' | 'CANCEL' | 'CLOSE'>();

  type!: PatientInfo['eligibility'];
  patientInfo!: PatientInfo;

  /** "5 Mar 2027" */
  protected getDate(date: string | undefined): string {
    return showDate(date).replace(/^0/, '');
  }
}
