import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { patientOf, readAppointment } from '../core/records/appointment';
import { withAge, type Person } from '../core/records/patient';
import type { NextStep } from '../core/state/types';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { PatientCard } from '../widgets/patient-card';

/** Keeps in sight whom an appointment was booked for while their record is looked for. */
@Component({
  selector: 'app-booked-for',
  imports: [PatientCard, TranslatePipe],
  template: `
    @if (person) {
      <p class="notice waiting">{{ 'not_registered_vReg' | translate }}</p>
      <div class="sheet">
        <div class="list-row"><app-patient-card [patient]="person" /></div>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookedFor {
  protected person?: Person;

  /** What the patient is needed for. */
  @Input({ required: true }) set next(next: NextStep | undefined) {
    const appointment = readAppointment(next?.scope?.aptData ?? {});
    const { dob, ...person } = withAge(patientOf(appointment));
    const isBooked = next?.step === 'VIS' && appointment.appointmentNo && !person.patientId;
    this.person = isBooked ? { ...person, dob: person.approxAge ? undefined : dob } : undefined;
  }
}
