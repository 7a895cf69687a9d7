import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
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
import { oneLine } from '../../../core/texts/one-line';
import { Resource } from '../../../core/state/resource';
import { pageServer, type AskOptions } from '../../../core/server/server';
import type { Key } from '../../../core/state/types';
import { Clinics } from '../../../flows/clinics';
import { Chooser, type Choosing } from '../../../widgets/chooser';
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
  /** The fields that a row shows, and that it is known and found by. */
  text: keyof Row;
  code: keyof Row;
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
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-chooser
      [choosing]="choosing"
      (picked)="setCode($event)"
      (takenBack)="close(null)"
      (closed)="close(left())"
    />
  `,
})
export class SearchClinic implements OnInit {
  static readonly isSheet = true;
  /** Whatever the way out, what was chosen so far counts. */
  protected readonly left = () => ({ close: true, ...this.picks }) as ClinicPickRecord;
  readonly close = closer<ClinicPick | null>(this.left);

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
  /** What is chosen now of the one list, and what was chosen before it. */
  chosen?: Row;
  soFar?: string;
  /** The row that takes the one choice back. */
  none?: string;

  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly clinics = inject(Clinics);

  protected choosing!: Choosing<Row>;
  private at: StepName = 'clinic';
  private lists?: ClinicLists;
  private picks: Partial<Record<StepName, Row>> = {};
  private isTaking = false;

  private readonly steps: Record<StepName, Step> = {
    clinic: {
      title: 'choose_clinic_sC',
      text: 'clinicName',
      code: 'clinicCode',
      rows: () => this.clinicRows(),
      next: 'practitioner',
    },
    practitioner: {
      title: 'choose_practitioner_sC',
      text: 'practitionerName',
      code: 'practitionerId',
      rows: () => this.ofClinic('practitioners'),
      next: 'service',
    },
    service: {
      title: 'choose_service_sC',
      text: 'serviceName',
      code: 'serviceCode',
      rows: () => this.ofClinic('services'),
      next: 'type',
    },
    type: {
      title: 'choose_visit_type_sC',
      text: 'visitTypeName',
      code: 'visitTypeCode',
      rows: () => this.ofClinic('visitTypes'),
      next: 'visitReasons',
    },
    visitReasons: {
      title: 'choose_visit_reason_sC',
      text: 'value',
      code: 'code',
      rows: async () => this.visitCreateReason ?? [],
    },
    billing: {
      title: 'choose_billing_group_sC',
      text: 'billingGroupName',
      code: 'billingGroupCode',
      rows: () => this.billingGroups(),
    },
    speciality: {
      title: 'choose_speciality_sC',
      text: 'LONG_DESC',
      code: 'LONG_DESC',
      rows: async () => {
        const reply = await this.server.ask(listSpecialities, { facilityId: this.facilityId });
        return reply && (this.resource.specsArr = reply.data);
      },
    },
    contactReason: {
      title: 'choose_contact_reason_sC',
      text: 'CONTACT_REASON',
      code: 'CONTACT_REASON_CODE',
      rows: async () => (await this.server.ask(listContactReasons, { master: this.master! }))?.data,
    },
  };

  ngOnInit(): void {
    if (this.master) this.show('contactReason');
    else if (this.fromSpec) this.show('speciality');
    else this.show(NUMBERED[this.step ?? 0]!);
  }

  private show(at: StepName): void {
    const { title, text, code, rows } = this.steps[at];
    const { clinic, practitioner, service } = this.picks;
    const walked = oneLine([clinic?.clinicName, practitioner?.practitionerName, service?.serviceName]);
    this.at = at;
    this.choosing = {
      title: this.resource.label(title),
      soFar: walked || this.soFar,
      rows,
      reads: (row) => ({ text: row[text] ?? '', code: row[code] }),
      chosen: { [code]: this.chosen?.[code] },
      none: this.none,
    };
  }

  /** One row at a time: a second tap while a clinic loads would mix the two. */
  protected async setCode(row: Row): Promise<void> {
    if (this.isTaking) return;
    this.isTaking = true;
    try {
      await this.choose(row);
    } finally {
      this.isTaking = false;
    }
  }

  private async choose(row: Row): Promise<void> {
    if (this.at === 'clinic') {
      this.picks = {};
      if (!(await this.mayChoose(row as Clinic))) return;
    }
    const walks = this.multistep && (!this.step || this.fromDiary);
    if (!walks) return this.close(row);

    if (this.at === 'clinic') {
      // Whoever registers the visit needs to know who pays there, once the rest is chosen.
      const { facilityId } = this;
      const cash = { facilityId, clinicCode: row.clinicCode, payerType: 'C' as const };
      void this.server.ask(listBillingGroups, cash, { tell: 'log', recent: true });
      const lists = await this.loadLists(row.clinicCode, { busy: 'show_loading_msg' });
      if (!lists?.practitioners) return;
    }
    this.picks[this.at] = row;
    const { next } = this.steps[this.at];
    if (next && (next !== 'visitReasons' || this.visitCreateReason?.length)) this.show(next);
    else if (this.fromDiary) await this.close({ service: this.picks.service, visit: this.picks.type });
    else await this.close(this.picks);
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

  private async clinicRows(): Promise<readonly Row[] | undefined> {
    const { facilityId } = this;
    const known = await this.clinics.known(facilityId);
    if (known) return known;
    const reply = await this.server.ask(listClinics, { facilityId });
    this.clinics.keep(facilityId, reply?.data);
    return reply?.data;
  }

  private async loadLists(
    clinicCode: string | undefined,
    options?: AskOptions,
  ): Promise<ClinicLists | undefined> {
    const { facilityId, patientId } = this;
    const asked = { facilityId, clinicCode, patientId };
    const reply = await this.server.ask(getClinicLists, asked, { ...options, recent: true });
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
