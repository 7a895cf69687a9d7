import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { BookingResult } from '../../../core/records/appointment-calls';
import { Outcome, type Fact } from '../../../widgets/outcome';
import { momentOf, type Booking } from './booking';

/** The number of a booked appointment, and what to tell the patient of it. */
@Component({
  selector: 'app-booking-result',
  imports: [Outcome],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-outcome
      [title]="title"
      [main]="['Appointment_ref_number_sub_title_bAPPt', result.apptRefNumber?.toString()]"
      [facts]="facts"
    />
  `,
})
export class BookingResultCard {
  @Input({ required: true }) title!: string;
  @Input({ required: true }) booking!: Booking;
  @Input({ required: true }) result!: BookingResult;

  protected get facts(): Fact[] {
    const { patient, practitioner, clinic } = this.booking;
    const { clinicName, facilityName } = this.result;
    return [
      ['Identify_patient_bappt', patient?.patientName],
      ['Choose_time_slot_bappt', this.moment],
      ['Practitioner_bappt', practitioner?.practitionerName],
      ['Clinic_bappt', clinic?.clinicName ?? clinicName],
      ['Facility_label_cFilter', facilityName],
    ];
  }

  /** The server says when an over-booked patient should come. */
  private get moment(): string {
    const { appointmentDate = this.booking.date, appointmentTime = this.booking.time } = this.result;
    return momentOf({ date: appointmentDate, time: appointmentTime });
  }
}
