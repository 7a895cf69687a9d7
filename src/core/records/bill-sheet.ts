import { hundredths, owedAmount } from '../texts/money';
import type { BillDetail, BillHeader } from './bill';

/** A bill as it is shown; amounts are whole hundredths. */
export interface BillSheet {
  header?: BillHeader;
  lines: { name: string; charge: number }[];
  charges: number;
  discount: number;
  deposit: number;
  paid: number;
  /** What the hospital let go, or took more, to come to whole amounts. */
  rounding: number;
  /** Below zero, the patient gets it; a bill that doesn't tell it cannot be paid. */
  outstanding?: number;
}

/** Reads a bill as the server sends it, which may leave out sums of zero; fails on amounts that cannot be read. */
export function readBill(detail: BillDetail | undefined): BillSheet {
  const [total] = detail?.billTotal ?? [];
  if (!total) throw new Error('The bill has no totals.');
  const charges = hundredths(total.billAmount);
  const discount = hundredths(total.discAmount);
  const deposit = hundredths(total.depositAdjAmount);
  const paid = hundredths(total.paidAmount);
  const { totalOutstanding: owed = '' } = total;
  const outstanding = owed === '' ? undefined : owedAmount(owed);
  return {
    header: detail?.billHdr?.[0],
    lines: (detail?.serviceDetails ?? []).map(({ serviceDesc, totalServicePayable, serviceGrossAmount }) => ({
      name: serviceDesc,
      charge: hundredths(totalServicePayable ?? serviceGrossAmount),
    })),
    charges,
    discount,
    deposit,
    paid,
    rounding: outstanding === undefined ? 0 : outstanding + paid + deposit + discount - charges,
    outstanding,
  };
}
