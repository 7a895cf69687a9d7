import type { UnbilledService } from '../../core/records/bill';
import { hundredths, readAmount, owedExactly, rounded, sum, type Amount } from '../../core/texts/money';

/*
 * What a patient pays, in whole hundredths. Each sum is made anew from what stands under it, so that a discount
 * that ends also ends what was free by it.
 */

/**
 * What the patient owes for a service that is not billed yet, exactly: the sum is rounded, not its parts. Without an
 * unbilled amount, the full price counts, but only where the patient has a share that no discount covers.
 */
export function chargeOf({
  unbilledAmount,
  totalServicePayable,
  serviceGrossAmount,
  discountAmount,
}: Pick<
  UnbilledService,
  'unbilledAmount' | 'totalServicePayable' | 'serviceGrossAmount' | 'discountAmount'
>): number {
  // Comes without the discount that the service has already.
  const unbilled = exactly(unbilledAmount);
  if (rounded(unbilled)) return unbilled;
  const discount = exactly(discountAmount);
  if (exactly(totalServicePayable) <= discount) return 0;
  return Math.max(0, owedExactly(serviceGrossAmount) - discount);
}

const exactly = (amount: Amount | undefined) => (amount == null || amount === '' ? 0 : owedExactly(amount));

/** Smaller deposits are left alone. */
const SMALLEST_DEPOSIT = 1_00;

/** The patient's deposit that can go into a bill; the first row of what they are charged for names it. */
export function depositOf([first]: readonly { unadjustedDeposit?: Amount }[]): number {
  const deposit = hundredths(first?.unadjustedDeposit);
  return deposit < SMALLEST_DEPOSIT ? 0 : deposit;
}

/** How a discount is given: in percent or as an amount. */
export type DiscountType = 'P' | 'A';

/** What a discount takes off a charge, half up. */
export function discountOn(charge: number, type: DiscountType, typed: string): number {
  const value = readAmount(typed) ?? 0;
  return type === 'P' ? Math.round((charge * value) / 10_000) : value;
}

export interface Due {
  /** What the discounts take off; never more than there is. */
  discount: number;
  /** What the patient's deposit covers of the rest. */
  deposit: number;
  /** What is left to pay; below zero, the patient is paid out. */
  payable: number;
}

/** `rounding` is the facility's rule: "NEARINT" goes to the nearest whole unit, half up. */
export function payableOf(charge: number, { discount = 0, deposit = 0, rounding = '' } = {}): Due {
  const left = Math.max(0, charge);
  const off = Math.min(discount, left);
  const covered = Math.min(deposit, left - off);
  const payable = charge - off - covered;
  return {
    discount: off,
    deposit: covered,
    payable: rounding === 'NEARINT' ? Math.round(payable / 100) * 100 : payable,
  };
}

/**
 * The shares of a payment in several modes, in whole units: the rest below one is written off. A card without an
 * amount of its own takes what the others leave. `balance` is still to be paid; below zero, it is too much.
 */
export function sharesOf(due: number, cash: string, cards: { amount?: string }[]) {
  const payable = Math.trunc(due / 100);
  let balance = payable - Number(cash) - sum(cards.map(({ amount }) => Number(amount ?? 0)));
  const amounts = cards.map(({ amount }) => {
    if (amount !== undefined) return Number(amount);
    const rest = Math.max(0, balance);
    balance -= rest;
    return rest;
  });
  return { amounts, balance };
}
