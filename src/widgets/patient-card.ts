import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { ageAndSex } from '../core/screen/about';
import { showDate } from '../core/texts/dates';
import type { Person } from '../core/records/patient';

/** Who a patient is: name, age, sex and identifier, and what else is known to tell them from others. */
@Component({
  selector: 'app-patient-card',
  templateUrl: './patient-card.html',
  styleUrl: './patient-card.css',
  // Lists show hundreds of these.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PatientCard {
  @Input({ required: true }) patient!: Person;

  get ageAndSex(): string {
    return ageAndSex(this.patient);
  }

  get birthDate(): string {
    return showDate(this.patient.dob);
  }
}
