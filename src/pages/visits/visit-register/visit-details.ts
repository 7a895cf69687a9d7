import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
} from '@angular/core';
import type { ClinicPickRecord } from '../../../core/records/master-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { reasonLoader } from '../../../flows/choose-reason';
import { Pickers } from '../../../flows/pick';
import { FORM } from '../../../widgets/form';
import { Form } from '../../../widgets/form/form';
import type { NewVisit } from './new-visit';

type OneOf = Extract<keyof ClinicPickRecord, 'practitioner' | 'service' | 'type' | 'visitReasons'>;

/** Where, with whom and what for. */
@Component({
  selector: 'app-visit-details',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './visit-details.html',
})
export class VisitDetails {
  @Input({ required: true }) visit!: NewVisit;
  @Output() readonly clinicChange = new EventEmitter<void>();
  protected readonly resource = inject(Resource);
  private readonly dialogs = inject(Dialogs);
  private readonly pickers = inject(Pickers);
  private readonly reasons = reasonLoader();

  @ViewChild(Form) private readonly form!: Form;

  /** Whether all is there; else leads to what is missing. */
  check(): boolean {
    return this.form.check();
  }

  protected get isOtherDay(): boolean {
    const { appointmentDate } = this.visit.appointment ?? {};
    return !!appointmentDate && appointmentDate !== showDate(new Date(), 'day');
  }

  protected get when(): string {
    const { appointmentDate, appointmentTime = '' } = this.visit.appointment ?? {};
    return this.isOtherDay ? `${showDate(appointmentDate)} ${appointmentTime}` : appointmentTime;
  }

  /** A clinic, and one list after another of what it offers. */
  protected async selectClinic(): Promise<void> {
    const params = await this.params();
    const picked = params && (await this.pickers.visit(params));
    if (!picked?.clinic) return;
    this.visit.takeClinic(picked);
    this.clinicChange.emit();
  }

  protected async select(list: OneOf): Promise<void> {
    const { visit } = this;
    if (!visit.clinic) return this.resource.showError(this.resource.label('choose_clinic_first_vReg'));
    const { clinicCode } = visit.clinic;
    const params = await this.params();
    const row = params && (await this.pickers.clinic(list, { ...params, clinicCode }));
    if (row) visit.takeOne(list, row);
  }

  /** What the picker needs to know; nothing when the user gave up waiting, and leaves the page. */
  private async params() {
    const { facilityId, patient, openVisits: lockPrac } = this.visit;
    const load = this.reasons('visitCreateReason');
    const visitCreateReason = await this.dialogs.during(this.resource.label('show_loading_msg'), load);
    return visitCreateReason && { facilityId, patientId: patient.patientId, lockPrac, visitCreateReason };
  }
}
