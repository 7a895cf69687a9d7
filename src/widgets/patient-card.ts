import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { ageOf, showDate } from '../core/texts/dates';
import type { Person } from '../core/records/patient';

/** Who a patient is: name, age, sex and identifier, and what else is known to tell him from others. */
@Component({
  selector: 'app-patient-card',
  templateUrl: './patient-card.html',
  styleUrl: './patient-card.css',
  // Lists show hundreds of these.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PatientCard {
  @Input({ required: true }) patient!: Person;

  /** Some pages hand on an age and a sex, others the birth date and gender of the patient index. */
  get ageAndSex(): string {
    const { dob, age = dob && ageOf(dob), gender, sex = gender } = this.patient;
    return [age, sex].filter(Boolean).join(', ');
  }

  get birthDate(): string {
    return showDate(this.patient.dob);
  }
}
