import type { LabelKey } from '../../../core/texts/labels';
import { readAmount, type Amount } from '../../../core/texts/money';

/** What is wrong with a deposit: whole amounts are taken, up to the facility's limit where it has one. */
export function amountError(typed: string, limit?: Amount | null): LabelKey | undefined {
  const amount = readAmount(typed) ?? 0;
  if (amount <= 0 || amount % 100) return 'Please_enter_valid_number_cDep';
  // A limit that cannot be read is none.
  if (amount > (readAmount(limit) || Infinity))
    return 'As_per_Govt_policy_you_can_not_deposit_more_than_two_lac_msg_cDep';
  return undefined;
}
