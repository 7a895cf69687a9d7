import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { getDocumentTypes, type DocumentType } from '../../../core/records/master-calls';
import {
  getPoliciesOfGroup,
  getPolicyTypes,
  listPayerGroups,
  listPayers,
  type Payer,
  type Policy,
} from '../../../core/records/policy-calls';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import type { LabelKey } from '../../../core/texts/labels';
import { oneLine } from '../../../core/texts/one-line';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** What a walk through the lists gives; less when it was broken off. */
export interface InsurancePick {
  close: true;
  payerGroup?: Payer;
  payer?: Payer;
  policy?: Policy;
}

type Row = Partial<Payer & Policy & DocumentType>;

interface Step {
  title: LabelKey;
  /** The fields that a row shows, and that it is found by besides. */
  text: keyof Row;
  code: keyof Row;
  rows: () => Promise<readonly Row[] | undefined>;
}

/** The lists of a walk, by the number that openers ask for a single one with. */
const WALK = ['payerGroup', 'payer', 'policy'] as const;

/**
 * Lets the user choose an insurer's group, the insurer and a policy, one after another, or one of them alone (`step`);
 * or a type of document (`docTypes`).
 */
@Component({
  selector: 'page-insurance-group',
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
export class InsuranceGroup implements OnInit {
  static readonly isSheet = true;
  /** Whatever the way out, what was chosen so far counts. */
  protected readonly left = (): InsurancePick => ({ close: true, ...this.picks });
  readonly close = closer<InsurancePick | Payer | Policy | DocumentType | null>(this.left);
  private readonly resource = inject(Resource);
  private readonly server = pageServer();

  facilityId?: Key;
  /** The codes of what is chosen already. */
  payerGroup?: string;
  payer?: string;
  patientId?: Key;
  billingGrp?: string;
  /** 1 for the insurers of a group alone, 2 for the policies of an insurer. */
  step?: 1 | 2;
  docTypes?: boolean;
  /** What is chosen now, to be ticked. */
  chosen?: Omit<InsurancePick, 'close'>;
  /** The row that takes the one choice back. */
  none?: string;

  protected choosing!: Choosing<Row>;
  private at: (typeof WALK)[number] | 'docType' = 'payerGroup';
  private readonly picks: Omit<InsurancePick, 'close'> = {};

  private readonly steps: Record<InsuranceGroup['at'], Step> = {
    payerGroup: {
      title: 'choose_payer_grp_iGrp',
      text: 'desc',
      code: 'code',
      rows: async () => rowsOf(await this.server.ask(listPayerGroups, this.query)),
    },
    payer: {
      title: 'choose_payer_iGrp',
      text: 'desc',
      code: 'code',
      rows: async () => rowsOf(await this.server.ask(listPayers, this.query)),
    },
    policy: {
      title: 'choose_policy_iGrp',
      text: 'policyName',
      code: 'code',
      rows: async () => {
        const call = this.resource.changePolicyUrl ? getPoliciesOfGroup : getPolicyTypes;
        const reply = await this.server.ask(call, this.query);
        return reply && rowsOf(reply.data ?? {});
      },
    },
    docType: {
      title: 'doc_type_sc',
      text: 'LONG_DESC',
      code: 'DOC_TYPE',
      rows: async () => rowsOf(await this.server.ask(getDocumentTypes, {})),
    },
  };

  ngOnInit(): void {
    this.show(this.docTypes ? 'docType' : WALK[this.step ?? 0]!);
  }

  protected async setCode(row: Row): Promise<void> {
    const { at } = this;
    if (at === 'docType' || this.step) return this.close(row as Payer | Policy | DocumentType);
    Object.assign(this.picks, { [at]: row });
    if (at === 'policy') return this.close(this.left());
    this[at] = row.code;
    this.show(at === 'payerGroup' ? 'payer' : 'policy');
  }

  private show(at: InsuranceGroup['at']): void {
    const { title, text, code, rows } = this.steps[at];
    const { payerGroup, payer } = this.step ? (this.chosen ?? {}) : this.picks;
    this.at = at;
    this.choosing = {
      title: this.resource.label(title),
      soFar: oneLine([payerGroup?.desc, at === 'policy' ? payer?.desc : '']),
      rows,
      reads: (row) => ({ text: row[text] ?? '', code: row[code] }),
      chosen: { code: at === 'docType' ? undefined : this.chosen?.[at]?.code },
      none: this.none,
    };
  }

  private get query() {
    const { facilityId, payerGroup, payer, patientId, billingGrp } = this;
    return { facilityId, payerGroupCode: payerGroup, payerCode: payer, patientId, billingGrpId: billingGrp };
  }
}

/** The rows of an answer, none where it holds no list; nothing when it did not come. */
const rowsOf = <Row>(answer: { data?: Row[] } | undefined) => answer && (answer.data ?? []);
