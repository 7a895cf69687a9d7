import {
  cancelTerminalTransaction,
  getTransactionStatus,
  uploadTransaction,
} from '../src/core/records/terminal';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import { Failure, Refusal, type Answers } from './answers';
import { now } from './dates';
import { at } from './ledger/front-desk';
import { OWN } from './spare';
import type { World } from './world';

/** A payment that a phone asked a card terminal for. */
export interface CardPayment {
  transactionId: string;
  terminal: string;
  amount: string | number;
  /** When it was asked for: YYYY-MM-DDTHH:mm:ss, local */
  at: string;
  state: 'open' | 'paid' | 'cancelled';
  /** The id of the save that was paid with it. */
  usedBy?: unknown;
}

/** What a clerk forgot on the first terminal yesterday. */
export const newCardPayments = (): CardPayment[] => [
  { transactionId: '7041', terminal: 'POS1', amount: '75.50', at: at(-1, '15:42'), state: 'open' },
];

export function terminal(answers: Answers): void {
  answers.on(
    uploadTransaction,
    ['totalAmount', 'paymentAmount', 'initiatedSource'],
    ({ paymentAmount: amount, initiatedSource }, { world }) => {
      if (!(Number(amount) > 0)) throw new Refusal('The terminal takes no such amount.');
      const transactionId = `POS${world.cardPayments.length}`;
      world.cardPayments.push({
        transactionId,
        terminal: initiatedSource!,
        amount,
        at: now(),
        state: 'open',
      });
      return { transactionId };
    },
  );

  answers.on(getTransactionStatus, ['transactionId', 'initiatedSource'], ({ transactionId }, { world }) => {
    const payment = paymentOf(world, transactionId);
    if (payment.state === 'cancelled') throw new Refusal('This payment was cancelled.');
    if (world.customersPay) payment.state = 'paid';
    // Some terminals hide a part of the card's number, others shorten it.
    const isEven = world.cardPayments.indexOf(payment) % 2 === 0;
    return payment.state === 'paid'
      ? { ...OWN, approvalNo: '004711', instrumentReference: isEven ? '411111******0042' : 411111000042 }
      : { responseText: 'Waiting for the card' };
  });

  answers.on(
    cancelTerminalTransaction,
    ['transactionId', 'initiatedSource'],
    ({ transactionId, paymentAmount }, { world }) => {
      if (/^\d+$/.test(String(transactionId)) !== (typeof transactionId === 'number'))
        throw new Failure('The transactionId is not as it was sent.', 400);
      const payment = paymentOf(world, transactionId);
      if (paymentAmount !== undefined && Number(paymentAmount) !== Number(payment.amount))
        throw new Refusal(`This payment is one of ${payment.amount}.`);
      if (payment.state === 'paid') throw new Refusal('The card has paid already.');
      payment.state = 'cancelled';
    },
  );
}

function paymentOf(world: World, id: Key): CardPayment {
  const payment = world.cardPayments.find(({ transactionId }) => sameKey(transactionId, id));
  if (!payment) throw new Refusal('The terminal does not know this payment.');
  return payment;
}
