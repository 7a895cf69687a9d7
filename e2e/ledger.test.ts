import assert from 'node:assert/strict';
import { after, beforeEach, test } from 'node:test';
import { PracticeHospital } from '../practice/hospital';
import { KARIM, LAYLA, YOUSEF, MOZA, HAMAD } from '../practice/families';
import { standingOf } from '../practice/ledger/books';
import { searchCatalog } from '../src/core/catalogue/catalogue-calls';
import {
  cancelBill,
  cancelReceipt,
  getBillDetail,
  getBillHistory,
  getUnbilledServices,
  settleBill,
  settleServices,
} from '../src/core/records/bill-calls';
import {
  collectDeposit,
  getReceiptPrint,
  getRefundDocuments,
  refund,
} from '../src/core/records/deposit-calls';
import { getDirectServices, placeDirectServices, placeOrders } from '../src/core/records/order-calls';
import type { PaymentIn, Settlement } from '../src/core/records/payment';
import type { PolicyEntry } from '../src/core/records/policy-calls';
import { getTransactionByRef } from '../src/core/records/prepaid';
import { getTransactionStatus, uploadTransaction } from '../src/core/records/terminal';
import {
  cancelVisit,
  createVisit,
  getVisitCharges,
  getVisits,
  type VisitFields,
} from '../src/core/records/visit-calls';
import { showDate } from '../src/core/texts/dates';
import { amountText, hundredths } from '../src/core/texts/money';
import { Caller } from './caller';

const hospital = new PracticeHospital();
const address = await hospital.listen();
let clerk: Caller;
beforeEach(async () => {
  hospital.reset();
  clerk = await Caller.signIn(address);
});
after(() => hospital.close());

const CASH = { paymentType: 'CA', settlementType: 'CA', settlementDocRef: null, bankCode: null } as const;
const card = (posTransactionId?: string): PaymentIn<'CR'> => ({
  paymentType: 'CR',
  settlementType: 'CR',
  settlementDocRef: '0042',
  bankCode: '004711',
  posTransactionId,
  resHeader: { hisRef: null },
});
const LEFT = { cancelReasonCode: 'LEFT', cancelReason: 'The patient left' };
const reason = { discountReasonCode: 'HARDSHIP', discountReason: 'Hardship' };
const sent = (day: Date | number) => showDate(day, 'day').replaceAll('-', '/');
const today = sent(Date.now());

/** Checks that the hospital holds exactly what a patient has paid or may have back, and gives how they stand. */
function booksOf(patientId: string) {
  const { held, paidOnBills, refundable, ...open } = standingOf(hospital.world.books, patientId);
  assert.equal(held, paidOnBills + refundable, 'the books are uneven');
  const texts = Object.entries({ ...open, refundable }).map(([name, amount]) => [name, amountText(amount)]);
  return Object.fromEntries(texts) as Record<'unbilled' | 'outstanding' | 'refundable', string>;
}

const historyOf = (patientId: string) =>
  clerk.get(getBillHistory, { patientId, facilityId: '10', fromDate: today, toDate: today });

/** What bills all services of a patient's visit, as a page would put it together. */
async function billingOf(patientId: string) {
  const [visit] = await clerk.get(getVisits, { facilityId: '10', patientId });
  const { encounterId, episodeType = '' } = visit!;
  const services = await clerk.get(getUnbilledServices, { facilityId: '10', patientId, encounterId });
  return {
    facilityId: '10',
    patientId,
    encounterId,
    episodeType,
    depositAdjAmount: '0.00',
    serviceDtls: services
      .filter(({ isServiceCancelled }) => !isServiceCancelled)
      .map(({ orderId, orderLine, moduleId }) => ({ orderId, orderLine, moduleId, discAmount: '0.00' })),
    settlementAmount: amountText(services.reduce((due, row) => due + hundredths(row.unbilledAmount), 0)),
  };
}

test('services are billed, paid in parts, taken back and refunded, and the books are even at each step', async () => {
  assert.deepEqual(booksOf(KARIM), { unbilled: '300.00', outstanding: '0.00', refundable: '100.00' });
  const parts: Settlement[] = [
    { settlementType: 'CA', settlementAmount: '100', settlementDocRef: null, bankCode: null },
    { settlementType: 'CR', settlementAmount: '69', settlementDocRef: '0042', bankCode: '004711' },
  ];
  const bill = await clerk.get(settleServices, {
    ...(await billingOf(KARIM)),
    ...reason,
    disType: 'P',
    discount: '10.25',
    discAmount: '30.75',
    depositAdjAmount: '100.00',
    settlementAmount: '169.25',
    ...CASH,
    paymentType: 'ML',
    settlementType: 'ML',
    settlements: parts,
  });
  assert.deepEqual([bill.billAmount, bill.paidAmount], ['300.00', '169.00']);
  for (const text of ['City General Hospital', 'Karim Haddad', 'Chest X-ray', 'QAR 100.00'])
    assert.ok(bill.printFormat.includes(text), `${text} is printed`);
  assert.deepEqual(booksOf(KARIM), { unbilled: '0.00', outstanding: '0.00', refundable: '0.00' });

  const keys = { facilityId: '10', patientId: KARIM };
  const { receiptNo = '' } = bill;
  const taken = await clerk.get(cancelReceipt, { ...keys, receiptNo, cashCounterCode: 'C1' });
  assert.equal(taken.cancelledReceiptAmount, 'CA=100.00,CR=69.00');
  assert.equal(booksOf(KARIM).outstanding, '169.25');

  await clerk.get(settleBill, {
    ...keys,
    billNo: bill.billNo,
    settlementAmount: '169.25',
    paymentType: 'CHQ',
    settlementType: 'CHQ',
    settlementDocRef: '000815',
    bankCode: 'PEAR',
    chequeDate: '02/01/2027',
    bankBranch: 'Old Harbour',
  });
  const [row] = await historyOf(KARIM);
  assert.deepEqual([row!.billNo, row!.billOutStanding, row!.settelemntDocRef], [bill.billNo, 0, '000815']);

  const cancelling = { ...keys, billNo: bill.billNo, patientName: 'Karim Haddad' };
  await clerk.get(cancelBill, { ...cancelling, cancelReason: { code: 'AMOUNT', value: 'Wrong amount' } });
  // The deposit is free again, and the cheque's money waits for the patient.
  assert.deepEqual(booksOf(KARIM), { unbilled: '300.00', outstanding: '0.00', refundable: '269.25' });

  const documents = await clerk.get(getRefundDocuments, keys);
  assert.deepEqual(
    documents.map(({ docType, amount }) => [docType, amount]),
    [
      ['DEPOSIT', '100.00'],
      ['BILL', '169.25'],
    ],
  );
  assert.equal(documents[0]!.docRef, 'DP/345');
  for (const { docType: orgDocType, docRef: docNo, amount } of documents) {
    const settlementAmt = orgDocType === 'DEPOSIT' ? -Number(amount) : amount;
    const { outBinds } = await clerk.get(refund, { ...keys, orgDocType, docNo, settlementAmt });
    assert.match(String(outBinds!.refundNo), /^RF\/\d+$/);
    const again = await clerk.send(refund, { ...keys, orgDocType, docNo, settlementAmt });
    assert.equal(again.message, 'There is nothing left to refund.');
  }
  assert.equal(booksOf(KARIM).refundable, '0.00');
});

test('a visit by appointment is paid in advance, stands in the queue, and gives its appointment back', async () => {
  const { appointmentNo } = hospital.world.appointments.find(({ patient }) => patient.patientId === YOUSEF)!;
  const visit: VisitFields = {
    facilityId: '10',
    patientId: YOUSEF,
    appointmentNo,
    clinicCode: 'CARD1',
    practitionerId: 'D101',
    serviceCode: 'CONS',
    visitTypeCode: 'NEW',
    billingType: 'C',
    billingGroupCode: 'CASH',
  };
  const charges = await clerk.get(getVisitCharges, { ...visit, patientClass: 'OP' });
  assert.deepEqual(charges, [
    { serviceCode: 'NEW', totalCharge: '200.00', patientPayable: '200.00', unadjustedDeposit: '0.00' },
  ]);
  // Staff pay half, the insured a fifth, members of other groups nothing.
  for (const [billingType, billingGroupCode, payable] of [
    ['C', 'STAFF', '100.00'],
    ['O', 'INSA', '40.00'],
    ['R', 'CORP', '0.00'],
  ] as const) {
    const financialDetails = billingType === 'O' ? [{} as PolicyEntry] : undefined;
    const other = { ...visit, billingType, billingGroupCode, financialDetails, patientClass: 'OP' } as const;
    assert.equal((await clerk.get(getVisitCharges, other))[0]!.patientPayable, payable);
  }

  const paid = await clerk.get(getTransactionByRef, { appointmentNo: appointmentNo! });
  const { encounterId } = await clerk.get(createVisit, {
    ...visit,
    depositAdjAmount: '0.00',
    settlementAmount: '200.00',
    paymentType: 'ON',
    settlementType: 'ON',
    settlementDocRef: paid.refNo,
    bankCode: '',
    transactionId: paid.transactionId,
  });
  const queue = () => clerk.get(getVisits, { facilityId: '10', clinicCode: 'CARD1', onDate: today });
  const inQueue = async () => (await queue()).find((row) => row.encounterId === encounterId);
  assert.deepEqual(
    [(await inQueue())!.appointmentNo, (await inQueue())!.visitStatusCode],
    [appointmentNo, '01'],
  );
  assert.match((await clerk.send(getVisitCharges, { ...visit, patientClass: 'OP' })).message!, /open visit/);

  const { cancelledReceiptAmount } = await clerk.get(cancelVisit, {
    facilityId: '10',
    patientId: YOUSEF,
    encounterId,
    episodeType: 'O',
    ...LEFT,
  });
  assert.equal(cancelledReceiptAmount, 'ON=200.00');
  assert.equal((await inQueue())!.visitStatusCode, '99');
  assert.equal(booksOf(YOUSEF).refundable, '200.00');
  await clerk.get(getVisitCharges, { ...visit, patientClass: 'OP' });
});

test('a repeated save is done once; with another body it is refused', async () => {
  const cash = {
    paymentType: 'CA',
    settlementTypeCode: 'CA',
    settlementDocRef: null,
    bankCode: null,
  } as const;
  const deposit = { ...cash, facilityId: '10', patientId: YOUSEF, depositAmount: '250' };
  const twice = [1, 2].map(() => clerk.get(collectDeposit, deposit, 'one-tap'));
  const [first, second] = await Promise.all(twice);
  assert.equal(first, second);
  assert.equal(booksOf(YOUSEF).refundable, '250.00');
  assert.equal(
    (await clerk.send(collectDeposit, { ...deposit, depositAmount: '300' }, 'one-tap')).status,
    'FAILURE',
  );
  assert.match((await clerk.send(collectDeposit, deposit, '')).message!, /lacks saveId/);

  const [receiptTypeCode = '', receiptDocNum] = first!.split('/');
  const print = { facilityId: '10', patientId: YOUSEF, receiptTypeCode, receiptDocNum, locale: 'ar' };
  const paper = await clerk.get(getReceiptPrint, print);
  for (const text of ['dir="rtl"', 'يوسف منصور', 'إيصال إيداع', '250.00']) assert.ok(paper.includes(text));
});

test('the ledger refuses what does not fit', async () => {
  const cashier = await Caller.signIn(address, '66778899', '8642');
  const karims = await billingOf(KARIM);
  const pos = { initiatedSource: 'POS1' };
  const amounts = { totalAmount: '300.00', paymentAmount: '300.00' };
  const { transactionId = '' } = await clerk.get(uploadTransaction, { ...amounts, ...pos });
  const bill = (change: object, by = clerk) => by.send(settleServices, { ...karims, ...CASH, ...change });
  const discount = { disType: 'A', discount: '50', discAmount: '50.00', settlementAmount: '250.00' };
  const cancel = async (patientId: string, isWanted: (row: { episodeType?: string }) => boolean) => {
    const bills = await clerk.get(getBillHistory, {
      patientId,
      facilityId: '10',
      fromDate: sent(Date.now() - 7 * 86_400_000),
      toDate: today,
    });
    const keys = { facilityId: '10', patientId, billNo: bills.find(isWanted)!.billNo };
    const cancelReason = { code: 'AMOUNT', value: 'Wrong amount' };
    return clerk.send(cancelBill, { ...keys, patientName: 'Moza Al-Sulaiti', cancelReason });
  };
  const [hamads] = await clerk.get(getVisits, { facilityId: '10', patientId: HAMAD });

  const refusals: [why: RegExp, reply: Promise<{ status: string; message?: string }>][] = [
    [/cash counter/, bill({}, cashier)],
    [/is 300.00, not 299.00/, bill({ settlementAmount: '299.00' })],
    [/needs a reason/, bill(discount)],
    [/is 50.00, not 60.00/, bill({ ...discount, ...reason, discAmount: '60.00' })],
    [/is 100.00, not 150.00/, bill({ depositAdjAmount: '150.00' })],
    [/never made/, bill(card(transactionId))],
    [/cancelled/, cancel(MOZA, ({ episodeType }) => episodeType === 'R')],
    [/BL1296/, cancel(MOZA, ({ episodeType }) => episodeType !== 'R')],
  ];
  for (const [why, reply] of refusals) assert.match((await reply).message ?? '', why);
  assert.equal(booksOf(KARIM).unbilled, '300.00');

  await clerk.get(getTransactionStatus, { transactionId, ...pos });
  assert.equal((await bill(card(transactionId))).status, 'SUCCESS');
  assert.match((await bill({})).message!, /billed or cancelled meanwhile/);
  const deposit = { facilityId: '10', patientId: KARIM, depositAmount: '50.00', bankCode: '' } as const;
  const wallet = { paymentType: 'PAYTM', settlementTypeCode: 'PAYTM', settlementDocRef: 'W77' } as const;
  await clerk.get(collectDeposit, { ...deposit, ...wallet });
  assert.match((await clerk.send(collectDeposit, { ...deposit, ...wallet })).message!, /used before/);
  const next = { ...(await billingOf(HAMAD)), ...card(transactionId) };
  assert.match((await clerk.send(settleServices, next)).message!, /used already/);

  const karimsVisit = {
    facilityId: '10',
    patientId: KARIM,
    encounterId: karims.encounterId,
    episodeType: 'O',
  };
  assert.match((await clerk.send(cancelVisit, { ...karimsVisit, ...LEFT })).message!, /More than the visit/);
  assert.equal(hamads!.unbilledAmount, '240.50');
});

test('what is ordered or placed is unbilled at once; bills below zero are paid out', async () => {
  const [{ encounterId } = { encounterId: '' }] = await clerk.get(getVisits, {
    facilityId: '10',
    patientId: HAMAD,
  });
  const visit = { facilityId: '10', patientId: HAMAD, encounterId };
  const concepts = [{ conceptCode: 'MED001', flagType: 'U' as const }];
  const [order] = await clerk.get(placeOrders, {
    ...visit,
    directives: [{ directiveCode: 'MED', concepts }],
  });
  const found = await clerk.send(searchCatalog, {
    searchStr: 'check',
    directiveCode: 'PAN',
    facilityId: '10',
  });
  const [panel] = found.directives![0]!.concepts!;
  const serviceDtls = [
    { serviceCode: panel!.id!, servicePanelInd: 'P' as const, serviceQty: 1, chargeAmount: '' },
  ];
  await clerk.get(placeDirectServices, { ...visit, patientClass: 'OP', serviceDtls });
  assert.equal(booksOf(HAMAD).unbilled, '703.25');
  const services = await clerk.get(getUnbilledServices, visit);
  const medicine = services.find(({ orderId }) => orderId === order!.orderId)!;
  assert.deepEqual([medicine.unbilledAmount, medicine.allowAdhocDiscount], ['12.75', 'N']);
  assert.equal((await clerk.get(getDirectServices, { ...visit, patientClass: 'OP' })).length, 2);
  hospital.world.books.billRounding = 'NEARINT';
  await clerk.get(settleServices, { ...(await billingOf(HAMAD)), ...CASH, settlementAmount: '703.00' });
  assert.deepEqual(booksOf(HAMAD), { unbilled: '0.00', outstanding: '0.00', refundable: '310.50' });

  const laylas = await historyOf(LAYLA);
  assert.deepEqual(laylas.map(({ billAmount, billOutStanding }) => [billAmount, billOutStanding]).sort(), [
    ['180.00', 0],
    ['250.00', 250],
  ]);
  const { billNo } = hospital.world.books.bills.find(
    ({ patientId, charges }) => patientId === LAYLA && charges[0]!.price < 0,
  )!;
  const [total] = (await clerk.get(getBillDetail, { facilityId: '10', billNo })).billTotal!;
  const owed = {
    facilityId: '10',
    patientId: LAYLA,
    billNo,
    settlementAmount: total!.totalOutstanding as string,
  };
  assert.match((await clerk.send(settleBill, { ...owed, ...card() })).message!, /cash only/);
  assert.equal((await clerk.get(settleBill, { ...owed, ...CASH })).paidAmount, '-20.00');
  assert.equal(booksOf(LAYLA).outstanding, '350.75');
});
