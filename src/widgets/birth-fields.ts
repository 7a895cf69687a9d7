import { Component, Input, inject } from '@angular/core';
import { Resource } from '../core/state/resource';
import { ageError, birthDateError, type AgeUnit, type Birth } from '../core/texts/birth-date';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { FORM } from './form';
import type { Option } from './form/choice-field';

/** When a patient was born; people who do not know the day give their age. Writes into `birth`. */
@Component({
  selector: 'app-birth-fields',
  imports: [FORM, TranslatePipe],
  template: `
    <app-choice-field
      [label]="'born_reg' | translate"
      [options]="ways"
      [value]="birth.dobType"
      (valueChange)="clearDobValue($event)"
    />
    @if (birth.dobType === 'D') {
      <app-date-field
        [label]="'birth_date_srh' | translate"
        [required]="required"
        [missing]="'DOB_req_msg_reg' | translate"
        [rule]="dateError"
        [(value)]="birth.dob"
      />
    } @else {
      <app-text-field
        kind="number"
        [label]="'age_reg' | translate"
        [maxLength]="5"
        [required]="required"
        [missing]="'Age_req_msg_reg' | translate"
        [rule]="ageError"
        [(value)]="birth.age"
      />
      <app-choice-field [label]="'age_unit_reg' | translate" [options]="units" [(value)]="birth.calendar" />
    }
  `,
})
export class BirthFields {
  private readonly resource = inject(Resource);

  @Input({ required: true }) birth!: Birth;
  @Input() required = true;
  /** A date that stands on record is taken as it is. */
  @Input() known?: string;

  readonly ways: Option<Birth['dobType']>[] = [
    { value: 'D', text: this.resource.label('by_date_reg') },
    { value: 'A', text: this.resource.label('by_age_reg') },
  ];
  readonly units: Option<AgeUnit>[] = [
    { value: 'Y', text: this.resource.label('years_reg') },
    { value: 'M', text: this.resource.label('months_reg') },
    { value: 'D', text: this.resource.label('days_reg') },
  ];

  readonly dateError = (birth: string) => (birth === this.known ? undefined : birthDateError(birth));
  readonly ageError = (age: string) => ageError(age, this.birth.calendar);

  clearDobValue(way: Birth['dobType']): void {
    Object.assign(this.birth, { dobType: way, dob: '', age: '', calendar: 'Y' });
  }
}
