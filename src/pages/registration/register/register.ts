import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonNav } from '@ionic/angular';
import type { PatientInfo } from '../../../core/records/patient';
import { savePatient, type PatientQuery } from '../../../core/records/patient-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLeaving } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { NextStep, Params } from '../../../core/state/types';
import { ageOf } from '../../../core/texts/dates';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';
import { DetailsForm } from './details-form';
import { nameLanguages, recordNames, type NameLanguage } from './names';
import { changedRecord } from './patient-body';
import { codeNamer } from './record-texts';
import { signupFrom, signupFromRecord, type Signup } from './signup';

/** Registers a new patient, or changes the record of a known one. */
@Component({
  selector: 'page-register',
  imports: [PAGE, DetailsForm, PatientCard],
  templateUrl: './register.html',
})
export class Register implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(IonNav);
  private readonly nameCodes = codeNamer();

  /** What a search for the patient was for, and the free slot that they are to get. */
  search?: (PatientQuery & { slotData?: Params }) | null;
  /** What the patient is needed for. */
  next?: NextStep | null;
  /** A known patient, whose record is to be changed. */
  patientData?: PatientInfo;

  languages: NameLanguage[] = [];
  signup?: Signup;
  /** What the record of a known patient held. */
  before?: Signup;
  /** The details of a new patient are complete. */
  selPatient = false;
  private opened = '';

  @ViewChild(DetailsForm) private readonly details?: DetailsForm;

  constructor() {
    beforeLeaving(() => this.mayGo());
  }

  async ngOnInit(): Promise<void> {
    this.languages = nameLanguages(this.resource);
    const signup = this.patientData
      ? signupFromRecord(this.patientData, this.languages)
      : signupFrom(this.search, this.next?.scope?.aptData, this.languages);
    if (this.patientData) {
      await this.nameCodes(signup);
      this.before = structuredClone(signup);
    }
    this.opened = typedIn(signup);
    this.signup = signup;
  }

  get title(): string {
    return this.patientData
      ? this.resource.getTitle('EDITPAT') || this.resource.label('Edit_patient_fMore')
      : this.resource.getTitle('QMMPREGPAT') || this.resource.label('register_new_patient_sR');
  }

  onContinue(): void {
    this.details?.submit();
  }

  async accept(): Promise<void> {
    if (this.patientData) await this.update(this.patientData);
    else this.selPatient = true;
  }

  /** The patient as a card shows them. */
  get summary(): PatientInfo {
    const { dobType, dob, age, calendar, gender, mobileNo, city, names } = this.signup!;
    const { firstName, secondName, thirdName, familyName } = recordNames(names);
    return {
      patientId: '',
      patientName: [firstName, secondName, thirdName, familyName].filter(Boolean).join(' '),
      age: dobType === 'A' ? `${age} ${calendar}` : ageOf(dob),
      sex: gender ?? undefined,
      mobile: mobileNo,
      city: city.desc,
    };
  }

  private async update(patient: PatientInfo): Promise<void> {
    const facilityId = this.resource.selectedFacility?.fId;
    const options = { idsAsList: this.resource.sendAltIdasArray };
    const changes = changedRecord(this.signup!, this.before!, patient, options);
    const body = { ...changes, patientId: patient.patientId, facilityId };
    const saving = { busy: 'Updating_patient_reg', repeats: 'allowed' } as const;
    if ((await this.server.save(savePatient, body, saving)).end !== 'done') return;
    this.resource.showError(this.resource.label('Updated_successfully_reg'));
    await this.nav.popToRoot();
  }

  /** A form that was filled in must not go at one touch. */
  private async mayGo(): Promise<boolean> {
    if (this.selPatient) {
      this.selPatient = false;
      return false;
    }
    if (!this.signup || typedIn(this.signup) === this.opened) return true;
    const label = this.resource.label.bind(this.resource);
    const answer = await this.dialogs.ask({
      title: label('leave_form_reg'),
      message: label('leave_form_text_reg'),
      buttons: [
        { text: label('stay_reg'), value: false, cancel: true },
        { text: label('leave_reg'), value: true },
      ],
    });
    return answer === true;
  }
}

/** What was entered, without the identifier's type, which the form proposes by itself. */
const typedIn = ({ alter, ...signup }: Signup) => JSON.stringify([signup, alter.desc]);
