import { Component, EventEmitter, Input, Output, ViewChild, inject } from '@angular/core';
import type { BillingGroup } from '../../../core/records/master-calls';
import { announceGroupChange, type BillingType } from '../../../core/records/policy-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { REGISTRATION_PAYER } from '../../../flows/payer/hosts';
import type { PolicyCard } from '../../../flows/payer/policies';
import { PolicyCards } from '../../../flows/payer/policy-cards';
import { Pick } from '../../../flows/pick';
import { FORM } from '../../../widgets/form';
import type { Option } from '../../../widgets/form/choice-field';
import { Form } from '../../../widgets/form/form';

/** Who pays for a registration. */
export interface Billing {
  type: BillingType;
  /** Each way of billing keeps the group that was chosen for it. */
  groups: Partial<Record<BillingType, BillingGroup>>;
  /** Bills what an insurer leaves out. */
  nonBilling?: BillingGroup;
  policies: PolicyCard[];
}

export const newBilling = (): Billing => ({ type: 'C', groups: {}, policies: [] });

/** The patient, an insurer or another group: who pays for the registration. Tells when the charge may be another. */
@Component({
  selector: 'app-billing-fields',
  imports: [FORM, PolicyCards, TranslatePipe],
  templateUrl: './billing-fields.html',
})
export class BillingFields {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly pick = inject(Pick);

  @Input({ required: true }) billing!: Billing;
  @Input({ required: true }) mayChange!: () => Promise<boolean>;
  /** Money is taken for this payer; what the policies say can still be mended. */
  @Input() isPaid = false;
  @Output() readonly changed = new EventEmitter<void>();
  @ViewChild(Form) private readonly form!: Form;
  @ViewChild(PolicyCards) private readonly policies?: PolicyCards;

  readonly host = REGISTRATION_PAYER;
  readonly types: Option<BillingType>[] = [
    { value: 'C', text: this.resource.label('cash_billing_reg') },
    { value: 'O', text: this.resource.label('insured_billing_reg') },
    { value: 'R', text: this.resource.label('group_billing_reg') },
  ];

  async chooseType(type: BillingType): Promise<void> {
    if (!(await this.mayChange())) return;
    this.billing.type = type;
    this.changed.emit();
  }

  async openBillingGroup(nonBilling = false): Promise<void> {
    if (!(await this.mayChange())) return;
    const { billing } = this;
    const facilityId = this.resource.selectedFacility?.fId;
    const group = await this.pick.clinic('billing', { facilityId, billingType: billing.type, nonBilling });
    if (!group) return;
    if (nonBilling) billing.nonBilling = group;
    else billing.groups[billing.type] = group;
    this.changed.emit();
    if (billing.type === 'O') await this.server.ask(announceGroupChange, {}, { tell: 'failures' });
  }

  readonly mayMend = async () => this.isPaid || this.mayChange();

  /** Whether all is there that the charge depends on; else leads to it. */
  check(): boolean {
    return this.form.check() && (this.policies?.check() ?? true);
  }
}
