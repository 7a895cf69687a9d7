import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { Opener } from '../../app/pages';
import type { Payer, Policy } from '../../core/records/policy-calls';
import { sameKey } from '../../core/server/same-key';
import { Resource } from '../../core/state/resource';
import type { Key } from '../../core/state/types';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';

import type { PayerHost } from './hosts';
import { daysError, type PolicyCard, type PolicyField } from './policies';

@Component({
  selector: 'app-policy-fields',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './policy-fields.html',
})
export class PolicyFields {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);

  @Input({ required: true }) host!: PayerHost;
  @Input({ required: true }) card!: PolicyCard;
  /** The code of the group that bills the insurer. */
  @Input() billingGroup?: string;
  /** A known patient, whose insurer may offer policies of their own. */
  @Input() patientId?: Key;

  readonly startError = (day: string) => this.host.startError(day);
  readonly endError = (day: string) => this.host.endError(day);
  readonly daysError = daysError;

  needs(field: PolicyField): boolean {
    return this.host.needs(this.card).includes(field);
  }

  get isFixed(): boolean {
    return this.host.mayBeFixed && this.card.policy?.changePolicyStartDateYN === 'N';
  }

  /** Leads from the group of insurers to the policy; what was chosen counts, also when the walk was broken off. */
  async selectPayerGroup(): Promise<void> {
    const picked = await this.opener.modal('InsuranceGroup', this.query);
    if (!picked || !('close' in picked) || !picked.payerGroup) return;
    const { payerGroup, payer, policy } = picked;
    Object.assign(this.card, { payerGroup, payer, policy });
  }

  async selectPayer(): Promise<void> {
    const { card, patientId } = this;
    if (!card.payerGroup) return this.selectPayerGroup();
    const chosen = { payerGroup: card.payerGroup.code, payer: card.payer?.code, step: 1 } as const;
    const payer = await this.opener.modal('InsuranceGroup', { ...this.query, patientId, ...chosen });
    if (!payer || 'close' in payer) return;
    // A policy belongs to its insurer.
    if (!sameKey((payer as Payer).code, card.payer?.code)) card.policy = undefined;
    card.payer = payer as Payer;
  }

  async selectPolicy(): Promise<void> {
    const { card, patientId } = this;
    if (!card.payerGroup || !card.payer) return this.selectPayer();
    const chosen = { payerGroup: card.payerGroup.code, payer: card.payer.code, step: 2 } as const;
    const none = this.needs('policy') ? undefined : this.resource.label('no_policy_payer');
    const policy = await this.opener.modal('InsuranceGroup', { ...this.query, patientId, ...chosen, none });
    if (policy === null) card.policy = undefined;
    else if (policy && !('close' in policy)) card.policy = policy as Policy;
  }

  /** Who is only being registered may have any insurer. */
  private get query() {
    const { facilityId } = this.resource;
    return { facilityId, billingGrp: this.patientId ? this.billingGroup : undefined, chosen: this.card };
  }
}
