import type { Payer, Policy, PolicyEntry } from '../../core/records/policy-calls';
import { showDate } from '../../core/texts/dates';
import type { LabelKey } from '../../core/texts/labels';
import type { PayerHost } from './hosts';

/** One insurance policy as it is entered. */
export interface PolicyCard {
  payerGroup?: Payer;
  payer?: Payer;
  policy?: Policy;
  policyNo?: string;
  /** YYYY-MM-DD */
  policyStartDtm?: string;
  policyEndDtm?: string;
  approvedAmount?: string;
  approvedDays?: string;
  authRef?: string;
  authDate?: string;
  membershipNo?: string;
}

export type PolicyField = keyof PolicyCard;

export const daysError = (days = ''): LabelKey | undefined =>
  /^\d*$/.test(days) ? undefined : 'Please_enter_number_msg_reg';

/** Whether a policy holds all that its host needs, in good order. */
export function isComplete(card: PolicyCard, host: PayerHost, now = new Date()): boolean {
  const { policyStartDtm: start, policyEndDtm: end } = card;
  const isWrong =
    (start && host.startError(start, now)) ||
    (end && host.endError(end, now)) ||
    daysError(card.approvedDays);
  return !isWrong && host.needs(card).every((field) => card[field]);
}

/** A policy that was entered elsewhere, without the days that this host doesn't take. */
export const takenOver = (card: PolicyCard, host: PayerHost, now = new Date()): PolicyCard => {
  const { policyStartDtm: start, policyEndDtm: end } = card;
  return {
    ...card,
    policyStartDtm: start && host.startError(start, now) ? undefined : start,
    policyEndDtm: end && host.endError(end, now) ? undefined : end,
  };
};

/** The policies as requests carry them; `nonBillingGrp` bills what the insurers leave out. */
export function policyEntries(policies: readonly PolicyCard[], nonBillingGrp = 'CASH'): PolicyEntry[] {
  return policies.map(({ payerGroup, payer, policy, ...card }) => ({
    payerGroupCode: payerGroup?.code ?? '',
    payer: payer?.code ?? '',
    policy: policy?.policyCode || policy?.code || '',
    policyNo: card.policyNo ?? '',
    policyStartDtm: showDate(card.policyStartDtm, 'field'),
    policyEndDtm: showDate(card.policyEndDtm, 'field'),
    approvedAmount: card.approvedAmount ?? '',
    approvedDays: card.approvedDays ?? '',
    authRef: card.authRef ?? '',
    authDate: showDate(card.authDate, 'field'),
    nonBillingGrp,
    membershipNo: card.membershipNo ?? '',
  }));
}
