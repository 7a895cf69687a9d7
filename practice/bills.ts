/*
 * Carries services from unbilled charge to bill, payment and cancellation, on top of the ledger in
 * `world.books`. Amounts are reckoned in whole hundredths and turned into text or decimals only
 * for the reply. Billing first checks counter, visit and charges, then works out discount,
 * deposits and rounding, compares the result with the client's amount, and only then takes
 * payment, adds the bill and settles it. Totals of a stored bill are asked of `totalsOf` each
 * time. Lookups by `billOf` treat a cancelled bill as absent.
 */
import dayjs from 'dayjs';
import {
  cancelBill,
  cancelReceipt,
  cancelService,
  getBillDetail,
  getBillHistory,
  getBillPrint,
  getUnbilledServices,
  settleBill,
  settleServices,
} from '../src/core/records/bill-calls';
import type { Bill, BillService } from '../src/core/records/bill';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import { ageOf } from '../src/core/texts/dates';
import { amountText, sum } from '../src/core/texts/money';
import { Refusal, type Answers } from './answers';
import { inLanguage } from './clinics';
import { readDay } from './dates';
import { nameOf } from './families';
import { addBill, cancelBills, cancelPayments, needsCounter, settle } from './ledger/billing';
import { freeDeposits, leftOf, paymentsFor, totalsOf, unbilledOf, type Charge } from './ledger/books';
import type { PracticeBill } from './ledger/books';
import { billPaper } from './ledger/papers';
import { agree, depositFor, discountOn, money, takePayment } from './ledger/paying';
import { namesOf, patientOf } from './lookups';
import { needsReason } from './masters';
import { cancelCharges, findCharge } from './orders';
import { OWN, needsWhole } from './spare';
import { visitOf } from './visits';
import type { Staff, World } from './world';

/**
 * Reads the request type off a call's optional `types` function, so the helpers below keep step
 * with the call's own definition. Anything without such a property gives `never`.
 */
type BodyOf<Handled> = Handled extends { types?: (body: infer Body) => unknown } ? Body : never;

/** Medicines have fixed prices; on all else staff may give a discount. */
const FIXED_PRICE = 'MED';

/** Bills, from services that nobody has billed to receipts that are taken back. */
export function bills(answers: Answers): void {
  // The visit is looked up first for the sake of the check; its result is not used.
  answers.on(getUnbilledServices, ['patientId', 'encounterId'], (body, { world }) => {
    const { patientId, encounterId, locale } = body;
    visitOf(world, body);
    // Cancelled charges of the VISIT module are hidden, while other cancelled charges stay as rows
    // without an unbilled amount. If nothing is left, `every` is true for the empty list too, and
    // the reply is empty.
    const charges = unbilledOf(world.books, encounterId).filter(
      ({ moduleId, isCancelled }) => !isCancelled || moduleId !== 'VISIT',
    );
    // What was cancelled stays in sight as long as there is something to bill.
    if (charges.every(({ isCancelled }) => isCancelled)) return [];
    const deposit = sum(freeDeposits(world.books, patientId).map(({ amount }) => amount));
    // The deposit belongs to the patient and not to a service, so only the first row carries it;
    // on each row it would look like several deposits.
    return charges.map((charge, index) => ({
      ...serviceRow(charge, locale),
      unbilledAmount: sumOf(charge.isCancelled ? 0 : leftOf(charge)),
      ...(index ? {} : { unadjustedDeposit: amountText(deposit) }),
    }));
  });

  // One path bills services, and settles bills that are there.
  answers.on(settleServices, ['facilityId', 'patientId', 'settlementAmount'], (body, { world, staff }) =>
    'billNo' in body ? settleOutstanding(world, staff, body as never) : billServices(world, staff, body),
  );

  answers.on(getBillHistory, ['patientId', 'facilityId', 'fromDate', 'toDate'], (query, { world }) => {
    const from = readDay(query.fromDate);
    const to = readDay(query.toDate);
    // Cutting the date to its first ten characters makes both ends of the range inclusive,
    // whatever the time of day. The filters return new arrays, so `reverse` and `sort` leave the
    // order of the books alone. As the sort is stable, bills with equal dates come out in the
    // reverse of their stored order.
    return world.books.bills
      .filter(({ isCancelled, date }) => !isCancelled && date.slice(0, 10) >= from && date.slice(0, 10) <= to)
      .filter(
        (bill) => sameKey(bill.patientId, query.patientId) && sameKey(bill.facilityId, query.facilityId),
      )
      .reverse()
      .sort((one, other) => other.date.localeCompare(one.date))
      .map((bill) => billRow(world, bill, query.locale));
  });

  answers.on(getBillDetail, ['facilityId', 'billNo'], ({ locale, ...keys }, { world }) => {
    const bill = billOf(world, keys);
    const patient = patientOf(world, bill.patientId);
    const totals = totalsOf(world.books, bill);
    return {
      billHdr: [
        {
          patientId: bill.patientId,
          patientName: nameOf(patient, locale),
          age: ageOf(patient.dob),
          sex: patient.gender,
          episodeType: episodeOf(bill),
          practitionerName: namesOf(world, bill.encounterId, locale).practitionerName,
          billDate: dayjs(bill.date).format('YYYY/MM/DD HH:mm'),
        },
      ],
      serviceDetails: bill.charges.map((charge) => serviceRow(charge, locale)),
      billTotal: [
        {
          billAmount: sumOf(totals.charged),
          discAmount: sumOf(totals.discount),
          depositAdjAmount: sumOf(totals.deposit),
          paidAmount: sumOf(totals.paid),
          totalOutstanding: amountText(totals.outstanding),
        },
      ],
    };
  });

  answers.on(getBillPrint, ['data', 'reqBody', 'settledVisit'], (body, { world }) => {
    needsWhole(body.data);
    // The two keys come from different parts of the request, and no patient is passed on, so the
    // bill is matched by facility and number alone.
    const keys = { facilityId: body.reqBody.facilityId, billNo: body.settledVisit.billNo };
    return { printFormat: billPaper(world, billOf(world, keys), body.locale) };
  });

  answers.on(
    cancelBill,
    ['patientId', 'facilityId', 'billNo', 'patientName', 'cancelReason'],
    (body, { world, staff }) => {
      // Counter, reason, bill and episode are checked before anything is cancelled, so a refusal
      // leaves the books as they were.
      needsCounter(world, body.facilityId, staff);
      needsReason('cancelBillReason', body.cancelReason.code);
      const bill = billOf(world, body);
      if (episodeOf(bill) === 'R') throw new Refusal('A registration bill cannot be cancelled.');
      return cancelBills(world, [bill]);
    },
  );

  answers.on(cancelReceipt, ['facilityId', 'patientId', 'receiptNo'], (body, { world, staff }) => {
    const counter = needsCounter(world, body.facilityId, staff);
    // Being logged in at a counter is not enough: the request must also name that same counter.
    if (!sameKey(counter.cashCounterCode, body.cashCounterCode))
      throw new Refusal('Receipts are cancelled at your own cash counter.');
    // Only a payment that belongs to a bill qualifies. A receipt without a bill, one of another
    // patient and one already cancelled all end in the same refusal.
    const payment = world.books.payments.find(
      ({ receiptNo, patientId, bill, isCancelled }) =>
        receiptNo === body.receiptNo && sameKey(patientId, body.patientId) && !!bill && !isCancelled,
    );
    if (!payment) throw new Refusal('The patient has no such receipt.');
    return cancelPayments([payment]);
  });

  answers.on(
    cancelService,
    ['facilityId', 'patientId', 'orderId', 'orderLine', 'moduleId', 'cancelReasonCode', 'cancelReason'],
    (body, { world }) => {
      needsReason('cancelOrderReason', body.cancelReasonCode);
      // The request itself serves as the single entry of the list, since it holds the order, line
      // and module that name the charge.
      return cancelCharges(world, body.patientId, [body]);
    },
  );
}

/** Sums of zero are left out, except for what is outstanding. */
const sumOf = (hundredths: number) => (hundredths ? amountText(hundredths) : undefined);

/**
 * A bill without an encounter is a registration bill, 'R', which `cancelBill` refuses to cancel.
 */
const episodeOf = ({ encounterId }: PracticeBill) => (encounterId ? 'O' : 'R');

/**
 * Finds a bill that still stands, or throws; callers need no check for undefined. The patient is
 * compared only if given, so leaving `patientId` out widens the search to the whole facility.
 */
function billOf(
  world: World,
  { facilityId, billNo, patientId }: { facilityId: Key; billNo: string; patientId?: Key },
) {
  const bill = world.books.bills.find(
    (known) =>
      known.billNo === billNo &&
      sameKey(known.facilityId, facilityId) &&
      (patientId === undefined || sameKey(known.patientId, patientId)) &&
      !known.isCancelled,
  );
  if (!bill) throw new Refusal(`There is no bill ${billNo}.`);
  return bill;
}

/**
 * Shared by the unbilled list and the bill detail. A cancelled charge keeps its gross price but
 * loses its payable amount. The discount flag follows the same `FIXED_PRICE` code that
 * `billServices` enforces, so the two must change together.
 */
function serviceRow(charge: Charge, locale?: string): BillService {
  const { orderId, orderLine, moduleId, facilityId, patientId, kind, name, discount } = charge;
  return {
    orderId,
    orderLine,
    moduleId,
    facilityId,
    patientId,
    directiveCode: kind.code,
    directiveDesc: inLanguage(kind.name, locale),
    serviceDesc: inLanguage(name, locale),
    serviceGrossAmount: amountText(charge.price),
    totalServicePayable: sumOf(charge.isCancelled ? 0 : charge.payable),
    discountAmount: sumOf(discount),
    allowAdhocDiscount: kind.code === FIXED_PRICE ? 'N' : 'Y',
    isServiceCancelled: charge.isCancelled,
  };
}

/**
 * The receipt fields come from the last payment that `paymentsFor` gives, and are undefined if
 * there is none. Several parts make the type 'ML', yet the reference is that of the first part.
 * Unlike the bill amount, which is text, the outstanding sum is a number: 1250 hundredths become
 * 12.5.
 */
function billRow(world: World, bill: PracticeBill, locale?: string): Bill {
  const { billNo, facilityId, patientId, encounterId, date: billDate } = bill;
  const totals = totalsOf(world.books, bill);
  const payment = paymentsFor(world.books, bill).at(-1);
  return {
    ...OWN,
    billNo,
    facilityId,
    patientId,
    encounterId,
    billDate,
    clinicName: namesOf(world, encounterId, locale).clinicName,
    episodeType: episodeOf(bill),
    billAmount: amountText(totals.charged - totals.discount),
    billOutStanding: totals.outstanding / 100,
    receiptNo: payment?.receiptNo,
    settlementType: payment && (payment.parts.length > 1 ? 'ML' : payment.parts[0]!.mode),
    settelemntDocRef: payment?.parts[0]!.reference,
  };
}

/** Puts services of a visit on a bill and takes what the patient pays. */
function billServices(world: World, staff: Staff, body: BodyOf<typeof settleServices> & { locale?: string }) {
  needsCounter(world, body.facilityId, staff);
  const { facilityId, patientId, encounterId } = visitOf(world, body);
  if (!body.serviceDtls?.length) throw new Refusal('There is nothing to bill.');
  // The patient and visit must both fit: a charge that is not found has no encounter and fails the
  // same comparison as one of another visit. The check of `bill` keeps a charge from being billed
  // again when two screens work on one visit.
  const lines = body.serviceDtls.map((line) => {
    const charge = findCharge(world, patientId, line);
    if (charge?.encounterId !== encounterId) throw new Refusal('The visit has no such service.');
    if (charge.isCancelled || charge.bill) throw new Refusal('A service was billed or cancelled meanwhile.');
    return { charge, given: money(line.discAmount, 'discAmount') };
  });
  const charges = lines.map(({ charge }) => charge);
  // Compares the charge objects themselves, so two lines that lead to one charge are caught before
  // its price is counted twice.
  if (new Set(charges).size < charges.length) throw new Refusal('A service stands there twice.');
  // A discount of zero passes even for medicines; any other must stay within what is left to pay
  // on that service.
  if (
    lines.some(({ charge, given }) => given && (charge.kind.code === FIXED_PRICE || given > leftOf(charge)))
  )
    throw new Refusal('A service does not allow this discount.');
  const charged = sum(charges.map(leftOf));
  const given = discountOn(charged, body, sum(lines.map((line) => line.given)));
  const fromDeposits = depositFor(world, patientId, charged - given, body.depositAdjAmount);
  // For example, 10050 charged, 500 discount and 3000 from deposits leave 6550 exactly. With
  // NEARINT, 65.5 rounds to 66 and 6600 is due, so the rounding is 6550 - 6600 = -50. Under any
  // other setting the exact sum is due and the rounding is 0.
  const exact = charged - given - sum(fromDeposits.map(({ amount }) => amount));
  const due = world.books.billRounding === 'NEARINT' ? Math.round(exact / 100) * 100 : exact;
  // The client's figure is held against the one worked out here, from which the payment is then
  // taken.
  agree(due, body.settlementAmount, 'settlementAmount');
  // Comes before `addBill`, so no bill is stored if taking the payment throws.
  const paid = takePayment(world, patientId, due, body);
  const rounding = exact - due;
  const bill = addBill(world, { facilityId, patientId, encounterId, charges, given, fromDeposits, rounding });
  return settle(world, bill, paid, staff, body.locale);
}

/**
 * Reached through `settleServices` when the request has a `billNo`. It takes the whole outstanding
 * amount, with the patient read from the bill rather than from the request, and adds no new bill.
 * A bill with nothing outstanding is refused before any payment.
 */
function settleOutstanding(
  world: World,
  staff: Staff,
  body: BodyOf<typeof settleBill> & { locale?: string },
) {
  needsCounter(world, body.facilityId, staff);
  const bill = billOf(world, body);
  const { outstanding } = totalsOf(world.books, bill);
  if (!outstanding) throw new Refusal('This bill is settled.');
  agree(outstanding, body.settlementAmount, 'settlementAmount');
  return settle(world, bill, takePayment(world, bill.patientId, outstanding, body), staff, body.locale);
}
