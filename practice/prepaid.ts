import { getTransactionByRef, type PrepaidPayment } from '../src/core/records/prepaid';
import { sameKey } from '../src/core/server/same-key';
import { Refusal, type Answers } from './answers';
import { KARIM } from './families';

/** Something that was paid before its service was given. */
export interface PaidInAdvance extends PrepaidPayment {
  patientId: string;
  /** Paid for this appointment alone. */
  appointmentNo?: string;
  /** The id of the save that was paid with it. */
  usedBy?: unknown;
}

export const newPaidInAdvance = (): PaidInAdvance[] => [
  { refNo: 'PRE1', transactionId: 'ADV1', amount: '500.00', patientId: KARIM },
];

/** Payments that patients made online. */
export function prepaid(answers: Answers): void {
  answers.on(getTransactionByRef, [], (sought, { world }) => {
    const payment = world.paidInAdvance.find((known) =>
      'appointmentNo' in sought
        ? sameKey(known.appointmentNo, sought.appointmentNo)
        : known.refNo === sought.refNumber && sameKey(known.patientId, sought.patientId),
    );
    if (!payment || payment.usedBy) throw new Refusal('There is no such payment, or it was used.');
    const { transactionId, amount, refNo } = payment;
    return { transactionId, amount, refNo };
  });
}
