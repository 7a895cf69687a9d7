/*
 * Checks the money side of a save against what is due, and gives the discount, the deposits used
 * and the parts of the payment. Amounts arrive as texts with two decimals and are compared as
 * whole hundredths, so the phone's figures must match exactly. Malformed fields throw a Failure
 * with 400, while broken rules of payment throw a Refusal. takePayment marks outside payments in
 * the world as used, so discount and deposits have to be settled before it runs.
 */
import type { DiscountFields, PaymentFields, Settlement } from '../../src/core/records/payment';
import { amountText, readAmount, type Amount, sum } from '../../src/core/texts/money';
import { Failure, Refusal } from '../answers';
import { check } from '../dates';
import { BANKS, REASONS } from '../masters';
import { needsWhole } from '../spare';
import type { World } from '../world';
import { freeDeposits, type Payment, type PracticeBill } from './books';

/** How a save is paid, and its id. */
export type Paying = PaymentFields & { saveId?: unknown };

/** An amount as texts carry it, with two decimals. */
export function money(text: unknown, field: string): number {
  // Both decimals are required: '12.50' passes, while '12.5', '12' and the number 12.5 do not. A
  // minus is let through, so callers check the sign where it matters.
  if (typeof text !== 'string' || !/^-?\d+\.\d\d$/.test(text))
    throw new Failure(`${field} is no amount.`, 400);
  return readAmount(text)!;
}

/** Refuses an amount that a phone worked out in another way. */
export function agree(due: number, text: unknown, field: string): void {
  if (money(text, field) !== due) throw new Refusal(`${field} is ${amountText(due)}, not ${String(text)}.`);
}

/** The discount that comes with a save, at most the whole amount; `byLine` is what its services tell of it. */
export function discountOn(amount: number, fields: DiscountFields, byLine = 0): number {
  const { disType, discount, discAmount = '0.00', discountReasonCode, discountReason } = fields;
  const given = money(discAmount, 'discAmount');
  // Without any discount no reason is asked for. If only the services tell of one, the checks go
  // on and `agree` refuses the save.
  if (!given && !byLine) return 0;
  if (!discountReason || !REASONS.discountReason[discountReasonCode ?? ''])
    throw new Refusal('A discount needs a reason.');
  if (byLine) agree(byLine, discAmount, 'discAmount');
  else {
    // `typed` holds hundredths of the currency or of a percent. For 10.00 percent of 200.00, 20000
    // * 1000 / 10000 gives 2000, so discAmount must be '20.00'.
    const typed = readAmount(discount);
    if (typed === undefined || !disType) throw new Failure('The discount as it was typed is missing.', 400);
    // Percentages have two decimals, too.
    agree(disType === 'P' ? Math.round((amount * typed) / 100_00) : typed, discAmount, 'discAmount');
  }
  if (given < 0 || given > amount) throw new Refusal('The discount is more than there is to pay.');
  return given;
}

/** Takes nothing from the patient's deposits, or as much as they and the amount allow. */
export function depositFor(
  world: World,
  patientId: string,
  amount: number,
  text: unknown,
): PracticeBill['fromDeposits'] {
  if (money(text, 'depositAdjAmount') === 0) return [];
  // Spends the free deposits in the order they come. With 120.00 to pay and deposits of 100.00 and
  // 250.00, `taken` is 100.00 and then 20.00. A negative amount counts as zero, or a deposit would
  // be given a negative part.
  let left = Math.max(0, amount);
  const used = freeDeposits(world.books, patientId).map(({ deposit, amount: free }) => {
    const taken = Math.min(free, left);
    left -= taken;
    return { deposit, amount: taken };
  });
  // The text must name the greatest sum possible, so using just some of it is refused.
  agree(sum(used.map((part) => part.amount)), text, 'depositAdjAmount');
  // Deposits reached when nothing was left have a part of zero and are dropped.
  return used.filter((part) => part.amount);
}

/**
 * Checks how an amount is paid and gives its parts. What can pay only once (a terminal's transaction, a wallet's
 * order, a reference) is used up, so nothing may refuse the save afterwards.
 */
export function takePayment(
  world: World,
  patientId: string,
  due: number,
  body: Paying,
): Pick<Payment, 'parts' | 'writtenOff'> {
  // Leaving out the payment type is right only when nothing is due. A negative amount, owed to the
  // patient, needs one as well.
  if (!body.paymentType) {
    if (due) throw new Refusal(`${amountText(due)} must be paid.`);
    return { parts: [], writtenOff: 0 };
  }
  const { paymentType: mode, settlementDocRef: reference, bankCode } = body;
  if (body.settlementType !== mode) throw new Failure('paymentType and settlementType differ.', 400);
  if (!due) throw new Refusal('There is nothing to pay.');
  if (due < 0 && mode !== 'CA') throw new Refusal('Money is given back in cash only.');
  switch (body.paymentType) {
    case 'CA':
    case 'ML':
      if (reference !== null || bankCode !== null) throw new Failure('Cash has no reference.', 400);
      break;
    case 'CR':
      checkCard(reference, bankCode);
      // Without a terminal transaction, the digits and the approval number are all that is
      // checked. With one, the other checks come first, because useTerminal marks it as used.
      if (!body.posTransactionId) break;
      needsWhole(body.resHeader);
      useTerminal(world, due, body.posTransactionId, body.saveId);
      break;
    case 'PAYTM':
      useWallet(world, due, body.transactionId, body.saveId);
      break;
    case 'ON':
      useReference(world, patientId, due, body);
      break;
    case 'CHQ':
      if (!reference || !body.bankBranch || !BANKS[bankCode ?? ''])
        throw new Refusal('The cheque is incomplete.');
      check(body.chequeDate, 'DD/MM/YYYY');
      break;
    default:
      throw new Failure(`There is no payment type ${String(mode)}.`, 400);
  }
  if (body.paymentType !== 'ML') {
    return {
      parts: [{ mode: body.paymentType, amount: due, reference: reference ?? undefined }],
      writtenOff: 0,
    };
  }
  const parts = (body.settlements ?? []).map(partOf);
  // Split payments are made in whole units and the rest is let go: of 120.75 the parts must make
  // up 120.00, and 0.75 is written off. The other modes take the due amount in full.
  const whole = Math.floor(due / 100) * 100;
  if (sum(parts.map(({ amount }) => amount)) !== whole)
    throw new Refusal(`The parts must make up ${amountText(whole)}.`);
  return { parts, writtenOff: due - whole };
}

function partOf({ settlementType: mode, settlementAmount, settlementDocRef, bankCode }: Settlement) {
  if (mode === 'CR') checkCard(settlementDocRef, bankCode);
  else if (mode !== 'CA') throw new Failure('Only cash and cards can be parts of a payment.', 400);
  // A missing or unreadable amount becomes zero and is refused below.
  const amount = readAmount(settlementAmount) ?? 0;
  if (amount <= 0 || amount % 100) throw new Refusal('Parts of a payment are whole amounts.');
  return { mode, amount, reference: settlementDocRef ?? undefined };
}

/**
 * Null is tested as an empty text, which neither pattern accepts, so both values are required.
 */
function checkCard(digits: string | null, approval: string | null): void {
  if (!/^\d{4}$/.test(digits ?? '') || !/^[^.*#-]+$/.test(approval ?? ''))
    throw new Refusal("The card's last four digits or its approval number are wrong.");
}

/**
 * What card payments, wallet orders and payments in advance have in common, so that `use` can
 * handle them alike.
 */
type PaidElsewhere = { amount: Amount; usedBy?: unknown };

/**
 * Marks the record in the world itself, and does so last, so that a refused payment stays free for
 * another try. A save without an id still leaves a mark, because later saves look only at whether
 * `usedBy` is set.
 */
function use(payment: PaidElsewhere | undefined, fits: (amount: number) => boolean, saveId: unknown): void {
  if (!payment) throw new Refusal('This payment is not known, or was never made.');
  if (payment.usedBy) throw new Refusal('This payment was used already.');
  if (!fits(readAmount(payment.amount)!)) throw new Refusal(`The patient paid ${payment.amount}.`);
  payment.usedBy = saveId ?? 'a save without an id';
}

function useTerminal(world: World, due: number, id: string, saveId: unknown): void {
  const payment = world.cardPayments.find(
    ({ transactionId, state }) => transactionId === id && state === 'paid',
  );
  use(payment, (amount) => amount === due, saveId);
}

function useWallet(world: World, due: number, id: string, saveId: unknown): void {
  const order = world.walletOrders.find(({ orderId, state }) => orderId === id && state === 'paid');
  use(order, (amount) => amount === due, saveId);
}

function useReference(
  world: World,
  patientId: string,
  due: number,
  {
    settlementDocRef,
    transactionId,
    saveId,
  }: { settlementDocRef: string; transactionId: string; saveId?: unknown },
): void {
  // Reference, transaction and patient must all match, so nobody pays with another patient's
  // advance.
  const payment = world.paidInAdvance.find(
    (known) =>
      known.refNo === settlementDocRef &&
      known.transactionId === transactionId &&
      known.patientId === patientId,
  );
  // Unlike card and wallet payments, an advance may be larger than what is due, but it is used up
  // as a whole.
  use(payment, (amount) => amount >= due, saveId);
}
