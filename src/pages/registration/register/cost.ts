import { inject } from '@angular/core';
import { listBillingGroups } from '../../../core/records/master-calls';
import { getRegistrationCharge, type PatientBody } from '../../../core/records/patient-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { pageServer, type AskOptions } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { hundredths, roundTotal } from '../../../core/texts/money';
import { REGISTRATION_PAYER } from '../../../flows/payer/hosts';
import { PayerChoice } from '../../../flows/payer/payer-choice';
import { isComplete } from '../../../flows/payer/policies';

const AWAITED: AskOptions = { busy: 'show_loading_msg' };

/** Who pays for a registration, and what it costs them. A page makes it with its other fields. */
export class Cost {
  private readonly resource = inject(Resource);
  private readonly server = pageServer(() => JSON.stringify(this.fields));
  private readonly dialogs = inject(Dialogs);
  private coming?: Promise<void>;

  readonly payer = new PayerChoice();
  /** What the patient pays; nothing until the hospital has said so for this payer. */
  charge?: string;
  /** What it costs in all (in hundredths), where others pay a part. */
  total?: number;

  /** What the new patient's record says of it. */
  get fields(): Pick<PatientBody, 'billingGroup' | 'financialDetails'> {
    const { type, group, entries } = this.payer;
    const billingGroup = group?.billingGroupCode ?? '';
    return type === 'O' ? { billingGroup, financialDetails: entries } : { billingGroup };
  }

  /** A policy is being mended. */
  get isOpen(): boolean {
    const { type, policies } = this.payer;
    return type === 'O' && !policies.every((card) => isComplete(card, REGISTRATION_PAYER));
  }

  /** Asks ahead for what most patients pay, while nobody waits for it. */
  prepare(): void {
    this.coming = this.changed({ tell: 'log' }).finally(() => (this.coming = undefined));
  }

  /** Somebody waits for the charge now. */
  async settle(): Promise<void> {
    const { coming, resource } = this;
    const isDone = coming?.then(() => true);
    // Who gives it up can ask for it again.
    if (isDone && !(await this.dialogs.during(resource.label('show_loading_msg'), isDone))) return;
    if (this.charge === undefined) await this.changed();
  }

  /** Another payer has another charge. An insurer's is asked for when the policies are complete. */
  async changed(options = AWAITED): Promise<void> {
    const { payer } = this;
    this.charge = this.total = undefined;
    if (payer.type === 'C') await this.setDefaultCashGroup(options);
    if (payer.type !== 'O' && payer.group) await this.getRegCharges(options);
  }

  async getRegCharges(options = AWAITED): Promise<void> {
    const { billingGroup = '' } = this.fields;
    const { entries: financialDetails } = this.payer;
    const asked = { facilityId: this.resource.facilityId, billingGroup, financialDetails };
    const reply = await this.server.ask(getRegistrationCharge, asked, options);
    // Without an amount to pay, the registration is free.
    if (!reply?.data) return;
    this.charge = roundTotal(reply.data.payableAmount);
    const total = hundredths(reply.data.totalAmount);
    this.total = total > hundredths(this.charge) ? total : undefined;
  }

  /** The first of the cash groups serves where none was chosen. */
  private async setDefaultCashGroup(options: AskOptions): Promise<void> {
    const { groups } = this.payer;
    if (groups.C) return;
    const asked = { facilityId: this.resource.facilityId, payerType: 'C' as const };
    const reply = await this.server.ask(listBillingGroups, asked, options);
    groups.C ??= reply?.data?.[0];
  }
}
