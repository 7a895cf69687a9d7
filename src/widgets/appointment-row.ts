import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { patientOf, type Appointment } from '../core/records/appointment';
import { ageAndSex } from '../core/screen/about';
import { readDate, showDate } from '../core/texts/dates';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** An appointment of a day: when it is, whose it is, and what makes it unlike the others. */
@Component({
  selector: 'app-appointment-row',
  imports: [TranslatePipe],
  template: `
    <span class="time ltr">{{ time }}</span>
    <span class="texts">
      <bdi class="row-name">{{ appointment.patientName }}</bdi>&ngsp;<bdi class="row-age">{{ about }}</bdi>
      <span class="soft">
        @if (appointment.patientId) {
          <span class="ltr">{{ appointment.patientId }}</span>
        }
        @if (patient.dob) {
          <span class="ltr">{{ showDate(patient.dob) }}</span>
        }
        @if (appointment.visitTypeDesc) {
          <bdi>{{ appointment.visitTypeDesc }}</bdi>
        }
        @if (appointment.practitionerName) {
          <bdi>{{ appointment.practitionerName }}</bdi>
        }
      </span>
      @if (appointment.encounterId) {
        <span class="chip good">{{ 'is_visit_mAppt' | translate }}</span>
      } @else if (!appointment.patientId) {
        <span class="chip waiting">{{ 'not_registered_mAppt' | translate }}</span>
      }
    </span>
  `,
  styleUrl: './visit-row.css',
  // A day has hundreds of these.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppointmentRow {
  @Input({ required: true }) appointment!: Appointment;

  protected readonly showDate = showDate;

  protected get time(): string {
    return showDate(readDate(this.appointment.appointmentTime, 'HH:mm'), 'halfDay');
  }

  protected get patient() {
    return patientOf(this.appointment);
  }

  protected get about(): string {
    return ageAndSex(this.patient);
  }
}
