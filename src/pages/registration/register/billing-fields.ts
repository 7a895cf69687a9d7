/*
 * Lets the user choose who pays for the registration and writes that choice into the Cost object
 * handed in by the parent. A change of payer passes mayChange first, and cost.changed() follows
 * it, because a charge holds for one payer only. check() is the last gate, joining the form's own
 * fields with the policy cards.
 */
import { Component, Input, ViewChild, inject } from '@angular/core';
import { announceGroupChange, type BillingType } from '../../../core/records/policy-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { REGISTRATION_PAYER } from '../../../flows/payer/hosts';
import { PolicyCards } from '../../../flows/payer/policy-cards';
import { Pick } from '../../../flows/pick';
import { FORM } from '../../../widgets/form';
import type { Option } from '../../../widgets/form/choice-field';
import { Form } from '../../../widgets/form/form';
import type { Cost } from './cost';

/** The patient, an insurer or another group: who pays for the registration. */
@Component({
  selector: 'app-billing-fields',
  imports: [FORM, PolicyCards, TranslatePipe],
  templateUrl: './billing-fields.html',
})
export class BillingFields {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly pick = inject(Pick);

  @Input({ required: true }) cost!: Cost;
  @Input({ required: true }) mayChange!: () => Promise<boolean>;
  /** Money is taken for this payer; what the policies say can still be mended. */
  @Input() isPaid = false;
  @ViewChild(Form) private readonly form!: Form;
  @ViewChild(PolicyCards) private readonly policies?: PolicyCards;

  readonly host = REGISTRATION_PAYER;
  /**
   * The labels are read while the instance is being made, so resource has to be declared above
   * this field.
   */
  readonly types: Option<BillingType>[] = [
    { value: 'C', text: this.resource.label('cash_billing_reg') },
    { value: 'O', text: this.resource.label('insured_billing_reg') },
    { value: 'R', text: this.resource.label('group_billing_reg') },
  ];

  async chooseType(type: BillingType): Promise<void> {
    // A refusal leaves type and charge as they were, so the question comes before the assignment.
    if (!(await this.mayChange())) return;
    this.cost.type = type;
    await this.cost.changed();
  }

  async openBillingGroup(nonBilling = false): Promise<void> {
    const { cost } = this;
    const facilityId = this.resource.selectedFacility?.fId;
    const group = await this.pick.clinic('billing', { facilityId, billingType: cost.type, nonBilling });
    // Asked after the pick, so closing the list without a group never troubles the user with the
    // question.
    if (!group || !(await this.mayChange())) return;
    if (nonBilling) cost.nonBilling = group;
    else cost.groups[cost.type] = group;
    // Not awaited: the announcement below need not wait for a new charge.
    void cost.changed();
    if (cost.type === 'O') await this.server.ask(announceGroupChange, {}, { tell: 'failures' });
  }

  /**
   * Once paid, this answers true without calling mayChange.
   */
  readonly mayMend = async () => this.isPaid || this.mayChange();

  /** Whether all is there that the charge depends on; else leads to it. */
  check(): boolean {
    // The policies are checked only after the form passes; with no policy cards on screen they
    // count as right.
    return this.form.check() && (this.policies?.check() ?? true);
  }
}
