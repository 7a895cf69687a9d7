import type { ServiceCharge, VisitFields } from '../../../core/records/visit-calls';
import { UnreadableAmount, hundredths, owedExactly, rounded, sum } from '../../../core/texts/money';
import type { Discount } from '../../../flows/payment/discount';
import { depositOf, payableOf, type Due } from '../../../flows/payment/sums';

/** What a visit costs, in whole hundredths. */
export interface Quote {
  /** What was chosen when the server was asked; the visit is created with the same. */
  fields: VisitFields;
  charge: number;
  /** The patient's deposit that is free, and whether it is to pay for this visit. */
  freeDeposit: number;
  usesDeposit: boolean;
}

/** An answer without a charge must not read as "free of charge". */
export function quoteOf(fields: VisitFields, rows: ServiceCharge[] = []): Quote {
  if (!rows.length) throw new UnreadableAmount('The visit came without a charge.');
  return {
    fields,
    charge: rounded(sum(rows.map(({ patientPayable }) => owedExactly(patientPayable)))),
    freeDeposit: depositOf(rows),
    usesDeposit: false,
  };
}

/** What is left to pay; made anew from what stands under it. */
export const payable = ({ charge, freeDeposit, usesDeposit }: Quote, discount?: Discount): Due =>
  payableOf(charge, { discount: hundredths(discount?.discAmount), deposit: usesDeposit ? freeDeposit : 0 });

/** Whether a quote still holds for what is chosen now. */
export const isFor = (quote: Quote | undefined, fields: VisitFields): boolean =>
  !!quote && JSON.stringify(quote.fields) === JSON.stringify(fields);
