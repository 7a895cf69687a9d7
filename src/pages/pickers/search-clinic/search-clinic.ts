import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { Dialogs } from '../../../core/screen/dialogs';
import type { LabelKey } from '../../../core/texts/labels';
import {
  getClinicLists,
  listBillingGroups,
  listClinics,
  listContactReasons,
  listSpecialities,
  type BillingGroup,
  type Clinic,
  type ClinicLists,
  type ClinicPickRecord,
  type ContactReason,
  type MasterReason,
  type Practitioner,
  type Service,
  type Speciality,
  type VisitType,
} from '../../../core/records/master-calls';
import { closer } from '../../../core/screen/leaving';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import { pageServer, type AskOptions } from '../../../core/server/server';
import type { Key } from '../../../core/state/types';
import { ModalHeader } from '../../../widgets/modal-header';
import { SearchableList } from '../../../widgets/searchable-list';
import { visitAlert, type ActiveVisit } from './active-visits';

type Row = Partial<
  Clinic & Practitioner & Service & VisitType & BillingGroup & MasterReason & Speciality & ContactReason
>;

/** One row, a service and visit type for the diary, or the choices of a whole walk. */
type ClinicPick = Row | ClinicPickRecord | { service?: Row; visit?: Row };

/** The lists by the number that openers ask for them with. */
const NUMBERED = ['clinic', 'practitioner', 'service', 'type', 'billing', 'visitReasons'] as const;

type StepName = (typeof NUMBERED)[number] | 'speciality' | 'contactReason';

interface Step {
  title: LabelKey;
  /** The field that a row shows. */
  text: keyof Row;
  /** What the search looks at; the specialities are not searched. */
  finds?: (keyof Row)[];
  rows: () => Promise<readonly Row[] | undefined>;
  /** What a walk asks for afterwards. */
  next?: StepName;
}

/**
 * Lets the user choose a clinic, one thing that a clinic offers, or a whole visit one step after another
 * (`multistep` without a `step`). Closes with the chosen row, or after a walk with all choices.
 */
@Component({
  selector: 'page-searchClinic',
  imports: [IonContent, ModalHeader, SearchableList, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-modal-header [title]="steps[at].title | translate" (closed)="leave()" />
    <ion-content>
      <app-searchable-list
        [source]="steps[at].rows"
        [finds]="steps[at].finds ?? []"
        (picked)="setCode($event)"
      >
        <ng-template let-row>{{ row[steps[at].text] }}</ng-template>
      </app-searchable-list>
    </ion-content>
  `,
})
export class SearchClinic implements OnInit {
  readonly close = closer<ClinicPick>();

  facilityId?: Key;
  multistep?: boolean;
  /** The one list to choose from, by its place in `NUMBERED`. */
  step?: number;
  clinicCode?: string;
  patientId?: Key;
  billingType?: 'C' | 'O' | 'R';
  nonBilling?: boolean;
  /** The patient's active visits. */
  lockPrac?: ActiveVisit[];
  visitCreateReason?: MasterReason[];
  /** Specialities instead of clinics. */
  fromSpec?: boolean;
  /** The diary wants a service and then a visit type. */
  fromDiary?: boolean;
  /** A list of contact reasons instead of clinics. */
  master?: string;

  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);

  protected at: StepName = 'clinic';
  private lists?: ClinicLists;
  private chosen: Partial<Record<StepName, Row>> = {};
  private choosing = false;

  protected readonly steps: Record<StepName, Step> = {
    clinic: {
      title: 'choose_clinic_sC',
      text: 'clinicName',
      finds: ['clinicName', 'clinicCode'],
      rows: async () => {
        const reply = await this.server.ask(listClinics, { facilityId: this.facilityId });
        return reply && (this.resource.clinicsArr = reply.data);
      },
      next: 'practitioner',
    },
    practitioner: {
      title: 'choose_practitioner_sC',
      text: 'practitionerName',
      finds: ['practitionerName', 'practitionerId'],
      rows: () => this.ofClinic('practitioners'),
      next: 'service',
    },
    service: {
      title: 'choose_service_sC',
      text: 'serviceName',
      finds: ['serviceName', 'serviceCode'],
      rows: () => this.ofClinic('services'),
      next: 'type',
    },
    type: {
      title: 'choose_visit_type_sC',
      text: 'visitTypeName',
      finds: ['visitTypeName', 'visitTypeCode'],
      rows: () => this.ofClinic('visitTypes'),
      next: 'visitReasons',
    },
    visitReasons: {
      title: 'choose_visit_reason_sC',
      text: 'value',
      finds: ['value', 'code'],
      rows: async () => this.visitCreateReason ?? [],
    },
    billing: {
      title: 'choose_billing_group_sC',
      text: 'billingGroupName',
      finds: ['billingGroupName', 'billingGroupCode'],
      rows: () => this.billingGroups(),
    },
    speciality: {
      title: 'choose_speciality_sC',
      text: 'LONG_DESC',
      rows: async () => {
        const reply = await this.server.ask(listSpecialities, { facilityId: this.facilityId });
        return reply && (this.resource.specsArr = reply.data);
      },
    },
    contactReason: {
      title: 'choose_contact_reason_sC',
      text: 'CONTACT_REASON',
      finds: ['CONTACT_REASON', 'CONTACT_REASON_CODE'],
      rows: async () => (await this.server.ask(listContactReasons, { master: this.master! }))?.data,
    },
  };

  ngOnInit(): void {
    if (this.master) this.at = 'contactReason';
    else if (this.fromSpec) this.at = 'speciality';
    else this.at = NUMBERED[this.step ?? 0]!;
  }

  /** One row at a time: a second tap while a clinic loads would mix the two. */
  async setCode(row: Row): Promise<void> {
    if (this.choosing) return;
    this.choosing = true;
    try {
      await this.choose(row);
    } finally {
      this.choosing = false;
    }
  }

  leave(): Promise<void> {
    return this.close({ close: true, ...this.chosen } as ClinicPickRecord);
  }

  private async choose(row: Row): Promise<void> {
    if (this.at === 'clinic') {
      this.chosen = {};
      if (!(await this.mayChoose(row as Clinic))) return;
    }
    const walks = this.multistep && (!this.step || this.fromDiary);
    if (!walks) return this.close(row);

    if (this.at === 'clinic') {
      const lists = await this.loadLists(row.clinicCode, { busy: 'show_loading_msg' });
      if (!lists?.practitioners) return;
    }
    this.chosen[this.at] = row;
    const { next } = this.steps[this.at];
    if (next && (next !== 'visitReasons' || this.visitCreateReason?.length)) this.at = next;
    else if (this.fromDiary) await this.close({ service: this.chosen.service, visit: this.chosen.type });
    else await this.close(this.chosen);
  }

  /** Tells of the patient's active visits; false when they forbid the clinic, or the user thinks better of it. */
  private async mayChoose(clinic: Clinic): Promise<boolean> {
    const alert = visitAlert(clinic, this.lockPrac, this.resource.lockClinic);
    if (!alert) return true;
    const label = (key: LabelKey) => this.resource.label(key);
    const answer = await this.dialogs.ask({
      title: label('patient_has_active_visit_alrt_title_sC'),
      message: label(alert.message),
      closable: false,
      buttons: alert.mayProceed
        ? [
            { text: label('visit_alrt_cancel_but_sC'), value: false },
            { text: label('visit_alrt_proceed_but_sC'), value: true },
          ]
        : [{ text: label('visit_alrt_ok_but_sC'), value: false }],
    });
    return answer === true;
  }

  private async loadLists(
    clinicCode: string | undefined,
    options?: AskOptions,
  ): Promise<ClinicLists | undefined> {
    const { facilityId, patientId } = this;
    const reply = await this.server.ask(getClinicLists, { facilityId, clinicCode, patientId }, options);
    return (this.lists = reply?.data);
  }

  private async ofClinic(name: keyof ClinicLists): Promise<readonly Row[] | undefined> {
    const lists = this.lists ?? (await this.loadLists(this.clinicCode));
    if (!lists) return undefined;
    const rows: Row[] = lists[name] ?? [];
    // A clinic's only visit type needs no tap; nor does its only service when the diary asks.
    const first = this.fromDiary ? 'service' : 'type';
    if (this.step && this.at === first && rows.length === 1) void this.setCode(rows[0]!);
    return rows;
  }

  private async billingGroups(): Promise<readonly Row[] | undefined> {
    const { facilityId, clinicCode, billingType } = this;
    const payerType = this.nonBilling ? 'C' : billingType === 'O' ? 'X' : billingType;
    const reply = await this.server.ask(listBillingGroups, { facilityId, clinicCode, payerType });
    return reply && (this.resource.billingGroup = reply.data);
  }
}
