import type { DiscountFields } from '../../core/records/payment';
import type { MasterReason } from '../../core/records/master-calls';
import type { LabelKey } from '../../core/texts/labels';
import { amountText, readAmount } from '../../core/texts/money';
import type { Option } from '../../widgets/choice-bar';
import { discountOn, type DiscountType } from './sums';

/** A discount that stands; the save takes it as it is. */
export type Discount = Required<DiscountFields>;

/** The ways to say how much it is: in percent, or as an amount. */
export const discountTypes = ({ currency }: { currency: string }): Option<DiscountType>[] => [
  { value: 'P', text: '%' },
  { value: 'A', text: currency },
];

/** Why a discount cannot be given as it was typed. */
export function discountProblem(charge: number, type: DiscountType, typed: string): LabelKey | undefined {
  const value = readAmount(typed) ?? 0;
  if (type === 'P') return value > 100_00 ? 'Discount_percentage_should_be_less_than_percent' : undefined;
  return value > charge ? 'Discount_Amount_should_be_less_than_service_amount' : undefined;
}

export function discountOf(
  charge: number,
  disType: DiscountType,
  discount: string,
  { code, value }: MasterReason,
): Discount {
  const discAmount = amountText(discountOn(charge, disType, discount));
  return { disType, discount, discAmount, discountReasonCode: code, discountReason: value };
}
