import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular';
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
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { ModalHeader } from '../../../widgets/modal-header';
import { SearchableList } from '../../../widgets/searchable-list';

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
  /** The fields that a row has to show, and to be found by. */
  finds: (keyof Row)[];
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
  imports: [IonContent, ModalHeader, SearchableList, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-modal-header [title]="steps[at].title | translate" (closed)="leave()" />
    <ion-content>
      <app-searchable-list [source]="steps[at].rows" [finds]="steps[at].finds" (picked)="setCode($event)">
        <ng-template let-row>{{ row[steps[at].finds[0]!] }}</ng-template>
      </app-searchable-list>
    </ion-content>
  `,
})
export class InsuranceGroup implements OnInit {
  readonly close = closer<InsurancePick | Payer | Policy | DocumentType>();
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

  protected at: (typeof WALK)[number] | 'docType' = 'payerGroup';
  private readonly chosen: Omit<InsurancePick, 'close'> = {};

  protected readonly steps: Record<InsuranceGroup['at'], Step> = {
    payerGroup: {
      title: 'choose_payer_grp_iGrp',
      finds: ['desc', 'code'],
      rows: async () => rowsOf(await this.server.ask(listPayerGroups, this.query)),
    },
    payer: {
      title: 'choose_payer_iGrp',
      finds: ['desc', 'code'],
      rows: async () => rowsOf(await this.server.ask(listPayers, this.query)),
    },
    policy: {
      title: 'choose_policy_iGrp',
      finds: ['policyName', 'code'],
      rows: async () => {
        const call = this.resource.changePolicyUrl ? getPoliciesOfGroup : getPolicyTypes;
        const reply = await this.server.ask(call, this.query);
        return reply && rowsOf(reply.data ?? {});
      },
    },
    docType: {
      title: 'doc_type_sc',
      finds: ['LONG_DESC', 'DOC_TYPE'],
      rows: async () => rowsOf(await this.server.ask(getDocumentTypes, {})),
    },
  };

  ngOnInit(): void {
    this.at = this.docTypes ? 'docType' : WALK[this.step ?? 0]!;
  }

  async setCode(row: Row): Promise<void> {
    if (this.at === 'docType' || this.step) return this.close(row as Payer | Policy | DocumentType);
    Object.assign(this.chosen, { [this.at]: row });
    if (this.at === 'policy') return this.leave();
    this[this.at] = row.code;
    this.at = this.at === 'payerGroup' ? 'payer' : 'policy';
  }

  leave(): Promise<void> {
    return this.close({ close: true, ...this.chosen });
  }

  private get query() {
    const { facilityId, payerGroup, payer, patientId, billingGrp } = this;
    return { facilityId, payerGroupCode: payerGroup, payerCode: payer, patientId, billingGrpId: billingGrp };
  }
}

/** The rows of an answer, none where it holds no list; nothing when it did not come. */
const rowsOf = <Row>(answer: { data?: Row[] } | undefined) => answer && (answer.data ?? []);
