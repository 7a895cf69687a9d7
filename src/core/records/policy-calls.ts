import { repositoryCall } from '../server/call';
import type { Key } from '../state/types';

type YesNo = 'Y' | 'N';

/** Who pays for a visit or registration: the patient, an insurer, or another billing group. */
export type BillingType = 'C' | 'O' | 'R';

/** A group of insurers, or one of them. */
export interface Payer {
  code: string;
  desc: string;
}

export interface Policy {
  code: string;
  policyCode: string;
  policyName: string;
  /** Whether the policy needs a start date, an end date, and a credit authorisation. */
  acceptPolicyStartDateYN?: YesNo;
  acceptPolicyExpiryDateYN?: YesNo;
  opCredAuthReqYN?: YesNo;
  /** Whether its payer, dates and numbers may be changed for a visit. */
  changePolicyStartDateYN?: YesNo;
}

/** How a patient's visits are usually billed. */
export interface DefaultBilling {
  /** "X" stands for an insurer here. */
  settlememtInd: 'C' | 'R' | 'X';
  billingGrpId: string;
  billingGrpName: string;
  /** For insured patients: the group that bills what their insurer leaves out. */
  nonInsBlngGrpId?: string;
}

/** One insurance policy, as registrations and visits send it; a field without a value is the empty text. */
export interface PolicyEntry {
  payerGroupCode: string;
  payer: string;
  policy: string;
  policyNo: string;
  /** DD/MM/YYYY */
  policyStartDtm: string;
  policyEndDtm: string;
  approvedAmount: string;
  approvedDays: string;
  authRef: string;
  authDate: string;
  nonBillingGrp: string;
  membershipNo: string;
}

interface PayerQuery {
  facilityId?: Key;
  payerGroupCode?: string;
  payerCode?: string;
  patientId?: Key;
  billingGrpId?: string;
}

export const listPayerGroups = repositoryCall<PayerQuery, Payer[]>('method_masters', '/listPayerGroup', {
  list: true,
});

export const listPayers = repositoryCall<PayerQuery, Payer[]>('method_masters', '/listPayer', { list: true });

/** The policies of a payer or, asked with a patient alone, how that patient is usually billed. */
export const getPolicyTypes = repositoryCall<
  PayerQuery,
  { data?: Policy[]; defaultBilling?: DefaultBilling[] }
>('method_policy', '/getPolicyTypes', { list: 'data' });

/** The policies of a payer, where the deployment ties them to billing groups. */
export const getPoliciesOfGroup = repositoryCall<PayerQuery, { data?: Policy[] }>(
  'method_policy',
  '/getPolicyDtlsForBillingGrp',
  { list: 'data' },
);

/** Tells the server that the billing group of an insured patient changes. */
export const announceGroupChange = repositoryCall<object, unknown>(
  'method_policy',
  '/getValueofBillGrpChange',
  { method: 'GET', locale: false, unjudged: true },
);
