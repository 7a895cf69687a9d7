import type { BillingGroup } from '../../core/records/master-calls';
import type { BillingType, DefaultBilling, PolicyEntry } from '../../core/records/policy-calls';
import type { VisitFields } from '../../core/records/visit-calls';
import { policyEntries, type PolicyCard } from './policies';

/** What usual billing calls each way of billing. */
const TYPES: Partial<Record<string, BillingType>> = { X: 'O', R: 'R' };

/** Who pays for a registration or a visit. */
export class PayerChoice {
  type: BillingType = 'C';
  /** Each way of billing keeps the group that was chosen for it. */
  readonly groups: Partial<Record<BillingType, BillingGroup>> = {};
  /** Bills what an insurer leaves out. */
  nonBillingGroup?: BillingGroup;
  policies: PolicyCard[] = [{}];
  private usualOther?: string;

  get group(): BillingGroup | undefined {
    return this.groups[this.type];
  }

  /** As the patient's visits are usually billed. */
  begin(usual: DefaultBilling | undefined): void {
    if (!usual) return;
    const { settlememtInd, billingGrpId, billingGrpName, nonInsBlngGrpId } = usual;
    this.type = TYPES[settlememtInd] ?? 'C';
    this.groups[this.type] = { billingGroupCode: billingGrpId, billingGroupName: billingGrpName };
    this.usualOther = nonInsBlngGrpId;
  }

  /** The first of a clinic's cash groups serves where none of them is chosen. */
  takeCashGroups(groups: BillingGroup[]): void {
    const of = (code: string | undefined) => groups.find((group) => group.billingGroupCode === code);
    this.groups.C = of(this.groups.C?.billingGroupCode) ?? groups[0];
    this.nonBillingGroup = of(this.nonBillingGroup?.billingGroupCode ?? this.usualOther) ?? groups[0];
  }

  /** The policies as requests carry them. */
  get entries(): PolicyEntry[] {
    return policyEntries(this.policies, this.nonBillingGroup?.billingGroupCode);
  }

  /** What a visit's requests say of it. */
  fields(): Pick<VisitFields, 'billingType' | 'billingGroupCode' | 'financialDetails'> {
    const { type: billingType, group, entries } = this;
    return {
      billingType,
      billingGroupCode: group!.billingGroupCode,
      ...(billingType === 'O' ? { financialDetails: entries } : {}),
    };
  }
}
