/*
 * Writes to the books of the practice world: charges, bills, payments and their cancelling.
 * Charges are added first, a bill then claims them by a link back to itself, and payments point to
 * the bill. Open amounts are not stored but worked out from these links, so they must refer to the
 * very objects in the books. Cancelling marks bills and payments instead of removing them, and is
 * refused for earlier days.
 */
import type { Cancelled, PaidBill } from '../../src/core/records/payment';
import { amountText, sum } from '../../src/core/texts/money';
import { Failure, Refusal } from '../answers';
import { now, today } from '../dates';
import type { Staff, World } from '../world';
import {
  nextNumber,
  paymentsFor,
  totalsOf,
  type Books,
  type Charge,
  type Payment,
  type PracticeBill,
} from './books';
import { billPaper } from './papers';

/** Charges, payments and refunds go through the cash counter that somebody is logged in to. */
export function needsCounter(world: World, facilityId: unknown, staff: Staff) {
  // A facility without counters is refused in the same way as one where the user has no login.
  const counter = world.cashCounters[String(facilityId)]?.find(({ LoginBy }) => LoginBy === staff.resourceId);
  if (!counter) throw new Refusal('You are not logged in to a cash counter of this facility.');
  return counter;
}

/** Refunds are paid out of whichever drawer the user has. */
export function needsAnyCounter(world: World, staff: Staff): void {
  const counters = Object.values(world.cashCounters).flat();
  if (!counters.some(({ LoginBy }) => LoginBy === staff.resourceId))
    throw new Refusal('You are not logged in to a cash counter.');
}

/**
 * Makes the Kept fields of a row optional, for callers that leave them to defaults.
 */
type New<Row, Kept extends keyof Row> = Omit<Row, Kept> & Partial<Pick<Row, Kept>>;

export function addBill(
  { books }: World,
  bill: New<Omit<PracticeBill, 'billNo'>, 'date' | 'given' | 'fromDeposits' | 'rounding'>,
  kind: 'OP' | 'RG' = 'OP',
): PracticeBill {
  const {
    facilityId,
    patientId,
    encounterId,
    charges,
    given = 0,
    fromDeposits = [],
    rounding = 0,
    date = now(),
  } = bill;
  const billNo = nextNumber(books, kind);
  const added = { billNo, facilityId, patientId, encounterId, date, charges, given, fromDeposits, rounding };
  // The link takes a charge out of the unbilled ones. It must be the same object that is pushed
  // below, because payments are matched to bills by identity.
  for (const charge of charges) charge.bill = added;
  books.bills.push(added);
  return added;
}

export function addPayment(
  { books }: World,
  payment: New<Omit<Payment, 'receiptNo'>, 'date' | 'writtenOff'>,
): Payment {
  // refundOf is tested first, so a refund that also names a bill is still numbered RF.
  const kind = payment.refundOf ? 'RF' : payment.bill ? 'RC' : 'DP';
  // Given fields override the defaults, but receiptNo comes last and is always new.
  const added = { date: now(), writtenOff: 0, ...payment, receiptNo: nextNumber(books, kind) };
  books.payments.push(added);
  return added;
}

/** Notes what was paid for a bill, and tells what came of it. */
export function settle(
  world: World,
  bill: PracticeBill,
  paid: Pick<Payment, 'parts' | 'writtenOff'>,
  staff: Staff,
  locale?: string,
): PaidBill {
  const { facilityId, patientId } = bill;
  // With no parts, for example when deposits cover the bill, no payment is noted and receiptNo
  // stays undefined.
  const payment = paid.parts.length
    ? addPayment(world, { ...paid, bill, facilityId, patientId, by: staff.name })
    : undefined;
  return {
    billNo: bill.billNo,
    receiptNo: payment?.receiptNo,
    billAmount: amountText(totalsOf(world.books, bill).charged),
    paidAmount: amountText(sum(paid.parts.map(({ amount }) => amount))),
    printFormat: billPaper(world, bill, locale),
  };
}

/** Takes payments back and tells their modes and amounts: "CA=300.00,CR=200.00". */
export function cancelPayments(payments: Payment[]): Cancelled {
  // All dates are checked before the first payment is marked, so a refusal leaves every payment as
  // it was.
  payments.forEach(refuseEarlierDays);
  const amounts = new Map<string, number>();
  for (const payment of payments) {
    payment.isCancelled = true;
    // Amounts add up per mode: cash parts of 10000 and 20000 hundredths make one CA entry of
    // 30000.
    for (const { mode, amount } of payment.parts) amounts.set(mode, (amounts.get(mode) ?? 0) + amount);
  }
  const pairs = [...amounts].map(([mode, amount]) => `${mode}=${amountText(amount)}`);
  return pairs.length ? { cancelledReceiptAmount: pairs.join() } : {};
}

/** Takes bills back with their payments: their services are unbilled again, their deposits free. */
export function cancelBills({ books }: World, bills: PracticeBill[]) {
  // Bills are checked before their payments are touched; cancelPayments then checks its own dates
  // before any change.
  bills.forEach(refuseEarlierDays);
  const given = cancelPayments(bills.flatMap((bill) => paymentsFor(books, bill)));
  for (const bill of bills) {
    bill.isCancelled = true;
    // The bill keeps its list of charges, while each charge can be billed anew. Deposits need no
    // step here, since refundable skips cancelled bills.
    for (const charge of bill.charges) charge.bill = undefined;
  }
  return given;
}

/**
 * Compares days as text, which follows time only while both are written YYYY-MM-DD.
 */
function refuseEarlierDays({ date }: { date: string }): void {
  if (date.slice(0, 10) < today())
    throw new Failure("BL1296: a cashier's transactions of earlier days cannot be cancelled.");
}

/** Numbers the lines of one order. */
export function numbered<Line>({ numbers }: Books, lines: Line[]) {
  const orderId = String(++numbers.order);
  return lines.map((line, index) => ({ ...line, orderId, orderLine: String(index + 1) }));
}

/** Notes services that somebody placed together. */
export function addCharges(
  { books }: World,
  { resourceId: id, name }: Pick<Staff, 'resourceId' | 'name'>,
  charges: New<Omit<Charge, 'orderId' | 'orderLine' | 'orderedBy'>, 'date' | 'priority' | 'discount'>[],
): Charge[] {
  // Spread before each charge, so a charge's own date, priority or discount wins.
  const usual = {
    date: now(),
    priority: 'R',
    discount: 0,
    orderedBy: { id, name: { en: name, ar: name } },
  } as const;
  const added = numbered(
    books,
    charges.map((charge) => ({ ...usual, ...charge })),
  );
  // These are new objects, not the ones passed in; bill the returned charges, or the books will
  // still count them as unbilled.
  books.charges.push(...added);
  return added;
}
