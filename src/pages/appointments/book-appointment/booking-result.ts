import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle } from 'ionicons/icons';
import type { BookingResult } from '../../../core/records/appointment-calls';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { momentOf, type Booking } from './booking';

addIcons({ checkmarkCircle });

/** The number of a booked appointment, and what to tell the patient of it. */
@Component({
  selector: 'app-booking-result',
  imports: [IonIcon, TranslatePipe],
  template: `
    <ion-icon name="checkmark-circle" aria-hidden="true" />
    <h2 class="name">{{ title }}</h2>
    <p class="soft">{{ 'Appointment_ref_number_sub_title_bAPPt' | translate }}</p>
    <p class="amount ltr">{{ result.apptRefNumber }}</p>
    <div class="sheet">
      <p class="name">
        <bdi>{{ booking.patient?.patientName }}</bdi>
      </p>
      <p class="name">
        <bdi>{{ moment }}</bdi>
      </p>
      <p>
        <bdi>{{ booking.practitioner?.practitionerName }}</bdi>
      </p>
      <p>
        <bdi>{{ booking.clinic?.clinicName }}</bdi>
      </p>
      <p class="soft">
        <bdi>{{ result.facilityName }}</bdi>
      </p>
    </div>
  `,
  styles: `
    :host {
      display: block;
      padding-top: var(--space-5);
      text-align: center;
    }
    ion-icon {
      color: var(--good);
      font-size: 64px;
    }
    h2,
    p {
      margin: var(--space-2) var(--space-4) 0;
    }
    .amount {
      margin-top: 0;
      font-size: 2.25rem;
    }
    .sheet {
      padding: var(--space-2) 0 var(--space-4);
      background: var(--surface);
    }
  `,
  host: { role: 'status' },
})
export class BookingResultCard {
  @Input({ required: true }) title!: string;
  @Input({ required: true }) booking!: Booking;
  @Input({ required: true }) result!: BookingResult;

  /** The server says when an over-booked patient should come. */
  protected get moment(): string {
    const { appointmentDate = this.booking.date, appointmentTime = this.booking.time } = this.result;
    return momentOf({ date: appointmentDate, time: appointmentTime });
  }
}
