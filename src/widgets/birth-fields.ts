import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { Resource } from '../core/state/resource';
import { ageError, birthDateError, type AgeUnit, type Birth } from '../core/texts/birth-date';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { FORM } from './form';
import { optionsOf } from './choice-bar';

/** When a patient was born; people who do not know the day give their age. Writes into `birth`. */
@Component({
  selector: 'app-birth-fields',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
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

  readonly ways = optionsOf<Birth['dobType']>(this.resource, { D: 'by_date_reg', A: 'by_age_reg' });
  readonly units = optionsOf<AgeUnit>(this.resource, { Y: 'years_reg', M: 'months_reg', D: 'days_reg' });

  readonly dateError = (birth: string) => (birth === this.known ? undefined : birthDateError(birth));
  readonly ageError = (age: string) => ageError(age, this.birth.calendar);

  clearDobValue(way: Birth['dobType']): void {
    Object.assign(this.birth, { dobType: way, dob: '', age: '', calendar: 'Y' });
  }
}
