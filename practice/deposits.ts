import {
  collectDeposit,
  getReceiptPrint,
  getRefundDocuments,
  refund,
} from '../src/core/records/deposit-calls';
import { sameKey } from '../src/core/server/same-key';
import { amountText, readAmount } from '../src/core/texts/money';
import { Failure, Refusal, type Answers } from './answers';
import { addPayment, needsAnyCounter, needsCounter } from './ledger/billing';
import { refundable, type Payment } from './ledger/books';
import { receiptPaper } from './ledger/papers';
import { takePayment, type Paying } from './ledger/paying';
import { patientOf } from './lookups';
import type { World } from './world';

/** Deposits, and money that goes back to patients. */
export function deposits(answers: Answers): void {
  answers.on(
    collectDeposit,
    ['facilityId', 'patientId', 'depositAmount', 'settlementTypeCode'],
    ({ facilityId, patientId, depositAmount, settlementTypeCode, ...body }, { world, staff }) => {
      needsCounter(world, facilityId, staff);
      const patient = patientOf(world, patientId);
      const amount = readAmount(depositAmount) ?? 0;
      if (amount <= 0) throw new Refusal('A deposit is more than nothing.');
      if (settlementTypeCode === 'CR' && !('resHeader' in body))
        throw new Failure('The resHeader is missing.', 400);
      // The wallet's reference is typed here, as its provider was paid without this phone.
      const reference = body.settlementDocRef ?? undefined;
      const isWallet = settlementTypeCode === 'PAYTM';
      if (isWallet && !reference) throw new Refusal("The wallet's reference is missing.");
      if (isWallet && isUsed(world, reference)) throw new Refusal('This wallet payment was used before.');
      const { parts } = isWallet
        ? { parts: [{ mode: settlementTypeCode, amount, reference }] }
        : takePayment(world, patient.patientId, amount, {
            ...body,
            settlementType: settlementTypeCode,
          } as Paying);
      const { patientId: id, facilityId: home = String(facilityId) } = patient;
      return addPayment(world, { parts, patientId: id, facilityId: home, by: staff.name }).receiptNo;
    },
  );

  answers.on(getReceiptPrint, ['facilityId', 'patientId', 'receiptTypeCode'], (body, { world }) => {
    const number = [body.receiptTypeCode, body.receiptDocNum].filter(Boolean).join('/');
    const payment = world.books.payments.find(
      ({ receiptNo, patientId }) => receiptNo === number && sameKey(patientId, body.patientId),
    );
    if (!payment) throw new Refusal(`The patient has no receipt ${number}.`);
    return receiptPaper(world, payment, body.locale);
  });

  answers.on(getRefundDocuments, ['patientId', 'facilityId'], ({ patientId, facilityId }, { world }) =>
    world.books.payments
      .filter((payment) => sameKey(payment.patientId, patientId))
      .filter((payment) => payment.bill || sameKey(payment.facilityId, facilityId))
      .map((payment) => ({ payment, amount: refundable(world.books, payment) }))
      .filter(({ amount }) => amount > 0)
      .map(({ payment, amount }) => ({
        docRef: payment.receiptNo,
        docType: payment.bill ? ('BILL' as const) : ('DEPOSIT' as const),
        docDate: payment.date,
        amount: amountText(amount),
        settlementType: wayBack(payment),
      })),
  );

  answers.on(
    refund,
    ['facilityId', 'patientId', 'orgDocType', 'docNo', 'settlementAmt'],
    ({ facilityId, patientId, orgDocType, docNo, settlementAmt }, { world, staff }) => {
      needsAnyCounter(world, staff);
      const payment = world.books.payments.find(
        (known) => known.receiptNo === docNo && sameKey(known.patientId, patientId),
      );
      const amount = payment ? refundable(world.books, payment) : 0;
      if (!payment || amount <= 0) throw new Refusal('There is nothing left to refund.');
      const expected = payment.bill ? amount : -amount;
      if ((payment.bill ? 'BILL' : 'DEPOSIT') !== orgDocType || readAmount(settlementAmt) !== expected)
        throw new Refusal(`${amountText(amount)} can be refunded.`);
      const { receiptNo } = addPayment(world, {
        parts: [{ mode: wayBack(payment), amount: -amount }],
        refundOf: payment,
        patientId: payment.patientId,
        facilityId: String(facilityId),
        by: staff.name,
      });
      return { outBinds: { refundNo: receiptNo } };
    },
  );
}

/** Money goes back the way it came, as far as a counter can do that. */
const wayBack = ({ parts }: Payment) => (parts[0]!.mode === 'CR' ? 'CR' : 'CA');

const isUsed = ({ books }: World, reference: string | undefined) =>
  books.payments.some(({ parts }) =>
    parts.some((part) => part.mode === 'PAYTM' && part.reference === reference),
  );
