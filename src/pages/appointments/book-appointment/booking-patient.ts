import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { GENDERS, type Person } from '../../../core/records/patient';
import { BlockCopyPasteDirective } from '../../../core/screen/block-copy-paste.directive';
import { Resource } from '../../../core/state/resource';
import { isMobile, mobileError, mobileOf } from '../../../core/texts/contact';
import { patientFinder } from '../../../flows/find-patient';
import { BirthFields } from '../../../widgets/birth-fields';
import { ChoiceBar, optionsOf, type Option } from '../../../widgets/choice-bar';
import { FORM } from '../../../widgets/form';
import { PAGE } from '../../../widgets/page';
import { PatientKey } from '../../../widgets/patient-key';
import { nameError, newPatient, personOf, type PatientKind } from './new-patient';

/** Finds the patient by one key, or takes down who is not registered yet. The page's main button submits its form. */
@Component({
  selector: 'app-booking-patient',
  imports: [BirthFields, BlockCopyPasteDirective, ChoiceBar, FORM, PAGE, PatientKey],
  templateUrl: './booking-patient.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './booking-patient.css',
})
export class BookingPatient {
  private readonly resource = inject(Resource);
  private readonly findPatient = patientFinder();

  @Input() kind: PatientKind = 'O';
  @Output() readonly kindChange = new EventEmitter<PatientKind>();
  /** What was typed of somebody new; it stays with the page. */
  @Input() details = newPatient();
  @Output() readonly chosen = new EventEmitter<Person>();
  @Output() readonly fullSearch = new EventEmitter<void>();

  protected key = '';
  /** The key that nobody has. */
  protected unknown?: string;

  protected readonly mayBeNew = this.resource.allowNewPatientWhileBookAppt;
  protected readonly kinds = optionsOf<PatientKind>(this.resource, {
    O: 'Existing_patient_seg_bappt',
    N: 'New_patient_seg_bappt',
  });
  protected readonly genders: Option[] = optionsOf(this.resource, GENDERS);
  protected readonly nameError = nameError;
  protected readonly mobileError = (mobile: string) => mobileError(mobile, this.resource);

  async searchPatient(): Promise<void> {
    this.unknown = undefined;
    const patient = await this.findPatient(this.key, (key) => (this.unknown = key));
    if (patient) this.chosen.emit(patient);
  }

  /** Whoever was searched for by a mobile number, and is not one of those who have it, is new under it. */
  protected choose(kind: PatientKind): void {
    const { details, key, resource } = this;
    if (kind === 'N' && isMobile(key, resource)) details.mobile = mobileOf(key, resource.default_isd_code);
    this.kindChange.emit(kind);
  }

  setPatient(): void {
    this.chosen.emit(personOf(this.details));
  }
}
