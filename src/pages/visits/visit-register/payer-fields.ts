import { Component, Input, ViewChild, inject } from '@angular/core';
import { announceGroupChange, type BillingType } from '../../../core/records/policy-calls';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { VISIT_PAYER } from '../../../flows/payer/hosts';
import { PolicyCards } from '../../../flows/payer/policy-cards';
import { Pick } from '../../../flows/pick';
import { FORM } from '../../../widgets/form';
import type { Option } from '../../../widgets/form/choice-field';
import { Form } from '../../../widgets/form/form';
import type { NewVisit } from './new-visit';

/** Who pays: the patient, an insurer, or another group. */
@Component({
  selector: 'app-payer-fields',
  imports: [FORM, PolicyCards, TranslatePipe],
  templateUrl: './payer-fields.html',
})
export class PayerFields {
  @Input({ required: true }) visit!: NewVisit;
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly pick = inject(Pick);

  @ViewChild(Form) private readonly form!: Form;
  @ViewChild(PolicyCards) private readonly policies?: PolicyCards;

  protected readonly host = VISIT_PAYER;

  protected readonly types: Option<BillingType>[] = [
    { value: 'C', text: this.resource.label('cash_billing_vReg') },
    { value: 'O', text: this.resource.label('insured_billing_vReg') },
    { value: 'R', text: this.resource.label('group_billing_vReg') },
  ];

  protected async selectGroup(nonBilling = false): Promise<void> {
    const { payer, facilityId, clinic } = this.visit;
    const group = await this.pick.clinic('billing', {
      facilityId,
      clinicCode: clinic?.clinicCode,
      billingType: payer.type,
      nonBilling,
    });
    if (!group) return;
    if (nonBilling) payer.nonBillingGroup = group;
    else payer.groups[payer.type] = group;
    if (payer.type === 'O') await this.server.ask(announceGroupChange, {}, { tell: 'failures' });
  }

  /** Whether all is there; else leads to what is missing. */
  check(): boolean {
    return this.form.check() && (this.policies?.check() ?? true);
  }
}
