import { inject } from '@angular/core';
import { listBillingGroups, type BillingGroup } from '../../../core/records/master-calls';
import { getRegistrationCharge, type PatientBody } from '../../../core/records/patient-calls';
import type { BillingType } from '../../../core/records/policy-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { roundTotal } from '../../../core/texts/money';
import { REGISTRATION_PAYER } from '../../../flows/payer/hosts';
import { isComplete, policyEntries, type PolicyCard } from '../../../flows/payer/policies';

/** Who pays for a registration, and what it costs them. A page makes it with its other fields. */
export class Cost {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();

  type: BillingType = 'C';
  /** Each way of billing keeps the group that was chosen for it. */
  readonly groups: Partial<Record<BillingType, BillingGroup>> = {};
  /** Bills what an insurer leaves out. */
  nonBilling?: BillingGroup;
  readonly policies: PolicyCard[] = [];
  /** What the patient pays; nothing until the hospital has said so for this payer. */
  charge?: string;

  /** What the new patient's record says of it. */
  get fields(): Pick<PatientBody, 'billingGroup' | 'financialDetails'> {
    const billingGroup = this.groups[this.type]?.billingGroupCode ?? '';
    return this.type === 'O' ? { billingGroup, financialDetails: this.entries } : { billingGroup };
  }

  /** A policy is being mended. */
  get isOpen(): boolean {
    return this.type === 'O' && !this.policies.every((card) => isComplete(card, REGISTRATION_PAYER));
  }

  /** Another payer has another charge. An insurer's is asked for when the policies are complete. */
  async changed(): Promise<void> {
    this.charge = undefined;
    if (this.type === 'C') await this.setDefaultCashGroup();
    if (this.type !== 'O' && this.groups[this.type]) await this.getRegCharges();
  }

  async getRegCharges(): Promise<void> {
    const { billingGroup = '' } = this.fields;
    const financialDetails = this.policies.length ? this.entries : undefined;
    const asked = { facilityId: this.resource.selectedFacility?.fId, billingGroup, financialDetails };
    const reply = await this.server.ask(getRegistrationCharge, asked, { busy: 'show_loading_msg' });
    // Without an amount to pay, the registration is free.
    if (reply?.data) this.charge = roundTotal(reply.data.payableAmount);
  }

  /** The first of the cash groups serves where none was chosen. */
  private async setDefaultCashGroup(): Promise<void> {
    if (this.groups.C) return;
    const asked = { facilityId: this.resource.selectedFacility?.fId, payerType: 'C' as const };
    const reply = await this.server.ask(listBillingGroups, asked, { busy: 'show_loading_msg' });
    this.groups.C ??= reply?.data?.[0];
  }

  private get entries() {
    return policyEntries(this.policies, this.nonBilling?.billingGroupCode);
  }
}
