import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnInit,
} from '@angular/core';
import { IonNav } from '@ionic/angular';
import { Opener } from '../../../app/pages';
import { readAppointment, type Appointment } from '../../../core/records/appointment';
import { withAge, type PatientInfo, type Person } from '../../../core/records/patient';
import { findPatients } from '../../../core/records/patient-calls';
import { wayBack } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { sameKey } from '../../../core/server/same-key';
import { Resource } from '../../../core/state/resource';
import type { Key, NextStep } from '../../../core/state/types';
import { oneLine } from '../../../core/texts/one-line';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { HandOff } from '../../../flows/hand-off';
import { identifier } from '../../../flows/identify';
import { ListState } from '../../../widgets/list-state';
import { PatientKey } from '../../../widgets/patient-key';
import { comerFinder } from './comer-finder';
import type { VisitAppointment } from './new-visit';

/** A patient who may be treated here, and the appointment that they come for. */
export interface Comer {
  patient: PatientInfo;
  appointment?: object;
}

/** Finds who comes, by their own number or that of an appointment. */
@Component({
  selector: 'app-comer-step',
  imports: [ListState, PatientKey, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (appointment && isUnanswered) {
      <app-list-state state="failed" (again)="takeKnown()" />
    } @else {
      <app-patient-key
        [label]="'patient_or_appointment_vReg' | translate"
        [hints]="['place_patient_id_appt_vReg', 'place_patient_id_appt_national_vReg']"
        [(value)]="key"
        (find)="search()"
        (openSearch)="openSearch()"
      />
      @if (isUnknown) {
        <p class="notice waiting" role="alert">{{ 'appt_number_invalid_vReg' | translate }}</p>
      }
      @if (resource.permission.regPat) {
        <div class="sheet">
          <button type="button" class="list-row onward" (click)="openRegister()">
            {{ 'register_new_patient_sR' | translate }}
          </button>
        </div>
      }
    }
  `,
})
export class ComerStep implements OnInit {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly opener = inject(Opener);
  private readonly handOff = inject(HandOff);
  private readonly nav = inject(IonNav);
  private readonly identify = identifier();
  private readonly comers = comerFinder();
  private readonly goBack = wayBack();

  /** Somebody who was chosen on another page, maybe with their appointment. */
  @Input() patientId?: Key;
  @Input() appointment?: { apt: object; patientInfo: PatientInfo };
  @Input() byAppointment = false;
  @Output() readonly comer = new EventEmitter<Comer>();

  protected key = '';
  protected isUnknown = false;
  /** Nobody could say who the patient with the appointment is. */
  protected isUnanswered = false;

  ngOnInit(): void {
    if (this.appointment) void this.takeKnown();
    else if (this.patientId) {
      this.key = String(this.patientId);
      void this.search();
    }
  }

  protected async search(): Promise<void> {
    this.isUnknown = false;
    const found = await this.comers.find(
      this.key,
      this.byAppointment ? this.resource.label('book_appointment_vReg') : undefined,
    );
    if (found === 'none') this.isUnknown = true;
    else if (found && found !== 'closed') await this.take(found.patientInfo, found.appointment);
  }

  /** The way back from the full search finds this page as it stands; a chosen patient gets a new one. */
  protected async openSearch(): Promise<void> {
    await this.opener.push(this.nav, 'Search', { next: this.next });
  }

  protected async openRegister(): Promise<void> {
    // The key that found nobody may be the new patient's own: it need not be typed again.
    const search = this.key ? { patientId: this.key } : null;
    await this.handOff.over(this.nav, 'REG', search, this.next);
  }

  /** The same kind of visit, for somebody who is found or registered on another page. */
  private get next(): NextStep {
    return { step: 'VIS', scope: this.byAppointment ? { visit: 'VC' } : {} };
  }

  /**
   * Other pages hand on little of a patient: what has to be asked, and their mobile number, the index knows. Without
   * its answer, nobody is treated whom their insurer doesn't cover.
   */
  protected async takeKnown(): Promise<void> {
    const { apt, patientInfo } = this.appointment!;
    this.isUnanswered = false;
    const key = String(patientInfo.patientId);
    const reply = await this.server.ask(findPatients, { key }, { busy: 'show_loading_msg' });
    const known = reply?.data?.find(({ patientId }) => sameKey(patientId, patientInfo.patientId));
    this.isUnanswered = !known;
    if (!known) return;
    const patient = { ...patientInfo, ...known };
    const { appointmentNo, slot } = readAppointment(apt) as VisitAppointment;
    if (appointmentNo || !slot) return this.take(patient, apt);
    // Whoever gets a free time may have an appointment, which may be paid already.
    const time = readAppointment(slot).appointmentTime;
    const without = oneLine([this.resource.label('chosen_time_vReg'), time]);
    const comer = await this.comers.findFor(patient, without);
    this.isUnanswered = !comer;
    if (comer === 'closed') this.goBack();
    else if (comer) await this.take(comer.patientInfo, comer.appointment ?? apt);
  }

  private async take(person: Person, appointment?: object): Promise<void> {
    const { patientId } = person;
    // Somebody may have an appointment before they are registered.
    const known = patientId ? { ...person, patientId } : await this.identify(appointment as Appointment);
    if (!known) return;
    const patient = withAge(known);
    if (await this.mayTreat(patient)) this.comer.emit({ patient, appointment });
  }

  /** What the patient's insurer says may need an answer, or mean that they are not treated here. */
  private async mayTreat(patientInfo: PatientInfo): Promise<boolean> {
    const { eligibility: type } = patientInfo;
    if (!type) return true;
    const place = { cssClass: 'popover-full-width', showBackdrop: false };
    const answer = await this.opener.popover('EligibleCheckPopPage', { type, patientInfo }, place);
    return answer === 'CONTINUE';
  }
}
