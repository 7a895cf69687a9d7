import settings from '../../src/assets/config.json';
import type { OrderPriority } from '../../src/core/records/order-calls';
import type { PaymentMode } from '../../src/core/records/payment';
import type { Key } from '../../src/core/state/types';
import { sum } from '../../src/core/texts/money';
import type { Name } from '../clinics';

// All amounts are whole hundredths of the currency.

/** A service on its way to a bill: of a visit itself, ordered, charged directly, or a registration. */
export interface Charge {
  orderId: string;
  orderLine: string;
  moduleId: 'VISIT' | 'ORDER' | 'DIRECT' | 'REG';
  facilityId: string;
  patientId: string;
  encounterId?: string;
  kind: { code: string; name: Name };
  serviceCode: string;
  name: Name;
  /** YYYY-MM-DDTHH:mm:ss, local */
  date: string;
  orderedBy: { id: string; name: Name };
  priority: OrderPriority;
  price: number;
  /** The patient's part of the price. */
  payable: number;
  /** What the service came with, off the patient's part. */
  discount: number;
  isCancelled?: boolean;
  bill?: PracticeBill;
}

export interface PracticeBill {
  /** Type and number, joined by "/". */
  billNo: string;
  facilityId: string;
  patientId: string;
  encounterId?: string;
  date: string;
  charges: Charge[];
  /** Discount that staff gave with the bill. */
  given: number;
  fromDeposits: { deposit: Payment; amount: number }[];
  /** What the patient need not pay because totals are rounded; below zero they pay more. */
  rounding: number;
  isCancelled?: boolean;
}

/** Money that a patient paid or, below zero, got: for a bill, as a refund, or else as a deposit. */
export interface Payment {
  receiptNo: string;
  facilityId: string;
  patientId: string;
  date: string;
  by: string;
  parts: { mode: PaymentMode; amount: number; reference?: string }[];
  /** What the hospital let go, as payments in several modes are whole amounts. */
  writtenOff: number;
  bill?: PracticeBill;
  refundOf?: Payment;
  isCancelled?: boolean;
}

export interface Books {
  charges: Charge[];
  bills: PracticeBill[];
  payments: Payment[];
  /** How the totals of services are rounded; phones have it in their configuration. */
  billRounding: string;
  /** The last number of each kind of paper. */
  numbers: Record<'OP' | 'RG' | 'RC' | 'DP' | 'RF' | 'order', number>;
}

export const newBooks = (): Books => ({
  charges: [],
  bills: [],
  payments: [],
  billRounding: settings.billRounding,
  numbers: { OP: 10_000, RG: 4_000, RC: 20_000, DP: 344, RF: 70, order: 800_000 },
});

export function nextNumber({ numbers }: Books, kind: Exclude<keyof Books['numbers'], 'order'>): string {
  return `${kind}/${++numbers[kind]}`;
}

const amountOf = ({ parts }: Payment) => sum(parts.map(({ amount }) => amount));

/** What a service still costs the patient as long as it is not billed. */
export const leftOf = ({ payable, discount }: Charge): number => payable - discount;

export const unbilledOf = ({ charges }: Books, encounterId: Key): Charge[] =>
  charges.filter((charge) => charge.encounterId === String(encounterId) && !charge.bill);

export const paymentsFor = ({ payments }: Books, bill: PracticeBill): Payment[] =>
  payments.filter((payment) => payment.bill === bill && !payment.isCancelled);

/** The figures of a bill. */
export function totalsOf(books: Books, bill: PracticeBill) {
  const payments = paymentsFor(books, bill);
  const charged = sum(bill.charges.map(({ payable }) => payable));
  const discount = sum(bill.charges.map((charge) => charge.discount)) + bill.given;
  const deposit = sum(bill.fromDeposits.map(({ amount }) => amount));
  const paid = sum(payments.map(amountOf));
  const letGo = bill.rounding + sum(payments.map(({ writtenOff }) => writtenOff));
  const outstanding = charged - discount - deposit - letGo - paid;
  return { charged, discount, deposit, letGo, paid, outstanding };
}

/** Cash and cards are given back at once; what came in another way waits for its refund. */
const GIVEN_BACK_AT_ONCE: PaymentMode[] = ['CA', 'CR'];

/** What the hospital holds of a payment, before any refund. */
const heldOf = ({ parts, isCancelled }: Payment) =>
  sum(
    parts
      .filter(({ mode }) => !isCancelled || !GIVEN_BACK_AT_ONCE.includes(mode))
      .map(({ amount }) => amount),
  );

/** What a patient may have back of a payment: the free part of a deposit, or money for a cancelled bill. */
export function refundable({ bills, payments }: Books, payment: Payment): number {
  if (payment.refundOf || (payment.bill && !payment.isCancelled)) return 0;
  const uses = bills
    .filter(({ isCancelled }) => !isCancelled)
    .flatMap(({ fromDeposits }) => fromDeposits.filter(({ deposit }) => deposit === payment));
  const refunds = payments.filter(({ refundOf }) => refundOf === payment);
  return heldOf(payment) - sum(uses.map(({ amount }) => amount)) + sum(refunds.map(amountOf));
}

/** A patient's deposits of which something is free, the oldest first. */
export const freeDeposits = (books: Books, patientId: Key) =>
  books.payments
    .filter((payment) => !payment.bill && payment.patientId === String(patientId))
    .map((deposit) => ({ deposit, amount: refundable(books, deposit) }))
    .filter(({ amount }) => amount > 0);

/**
 * How a patient stands with the hospital, for tests. The books are even when the money that the hospital holds is
 * what was paid on bills and what can be refunded.
 */
export function standingOf(books: Books, patientId: Key) {
  const isOwn = (row: { patientId: string }) => row.patientId === String(patientId);
  const bills = books.bills.filter((bill) => isOwn(bill) && !bill.isCancelled);
  const totals = bills.map((bill) => totalsOf(books, bill));
  const payments = books.payments.filter(isOwn);
  const unbilled = books.charges.filter((charge) => isOwn(charge) && !charge.bill && !charge.isCancelled);
  return {
    unbilled: sum(unbilled.map(leftOf)),
    outstanding: sum(totals.map(({ outstanding }) => outstanding)),
    paidOnBills: sum(totals.map(({ paid, deposit }) => paid + deposit)),
    refundable: sum(payments.map((payment) => refundable(books, payment))),
    held: sum(payments.map(heldOf)),
  };
}
