import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { Opener } from '../../../app/pages';
import type { Clinic, ContactReason, Practitioner } from '../../../core/records/master-calls';
import { reviseVisit } from '../../../core/records/visit-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { Pickers } from '../../../flows/pick';
import type { PatientVisit } from '../../../flows/visit-step';
import { FORM } from '../../../widgets/form';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';

/** Moves a visit to another clinic or practitioner; its charges stay. */
@Component({
  selector: 'page-revice-visit',
  imports: [FORM, PAGE, PatientCard],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './revice-visit.html',
})
export class ReviceVisit implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private readonly pickers = inject(Pickers);
  private readonly leave = closer();

  revice!: PatientVisit;

  protected clinic?: Pick<Clinic, 'clinicCode' | 'clinicName'>;
  protected practitioner?: Practitioner;
  protected reason?: ContactReason;

  ngOnInit(): void {
    const {
      clinicCode,
      clinicName = '',
      attendPractitionerId,
      practitionerName = '',
    } = this.revice.encounter;
    if (!clinicCode) return;
    this.clinic = { clinicCode, clinicName };
    if (attendPractitionerId) this.practitioner = { practitionerId: attendPractitionerId, practitionerName };
  }

  protected get visitLine(): string {
    const { visitTypeDesc, visitDateTime } = this.revice.encounter;
    return oneLine([visitTypeDesc, showDate(visitDateTime, 'dateTime')]);
  }

  /** Somebody else works in another clinic. */
  protected async pickClinic(): Promise<void> {
    const clinic = await this.pickers.clinic('clinic', { ...this.sought, chosen: this.clinic });
    if (!clinic || clinic.clinicCode === this.clinic?.clinicCode) return;
    this.clinic = clinic;
    this.practitioner = undefined;
    await this.pickPractitioner();
  }

  protected async pickPractitioner(): Promise<void> {
    if (!this.clinic) return this.pickClinic();
    const { clinicCode, clinicName: soFar } = this.clinic;
    const asked = { ...this.sought, clinicCode, soFar, chosen: this.practitioner };
    const picked = await this.pickers.clinic('practitioner', asked);
    if (picked) this.practitioner = picked;
  }

  protected async pickReason(): Promise<void> {
    const picked = await this.opener.modal('SearchClinic', {
      master: 'REVICEVSTREASON',
      chosen: this.reason,
    });
    if (picked && !('close' in picked)) this.reason = picked as ContactReason;
  }

  protected async done(): Promise<void> {
    const { clinic, practitioner, reason } = this;
    if (!clinic || !practitioner || !reason) return;
    const { patientId, encounterId, episodeType = 'O' } = this.revice.encounter;
    const change = {
      facilityId: this.facilityId,
      patientId,
      encounterId,
      episodeType,
      clinicCode: clinic.clinicCode,
      practitionerId: practitioner.practitionerId,
      reasonCode: reason.CONTACT_REASON_CODE,
      reason: reason.CONTACT_REASON,
    };
    const { end } = await this.server.save(reviseVisit, change, { unclear: 'change_unclear_rV' });
    if (end !== 'done') return;
    await this.leave();
    void this.dialogs.toast(this.resource.label('visit_changed_rV'));
  }

  private get facilityId(): Key {
    return this.revice.encounter.facilityId ?? this.resource.facilityId;
  }

  private get sought() {
    return { facilityId: this.facilityId, patientId: this.revice.encounter.patientId };
  }
}
