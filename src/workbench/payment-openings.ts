import type { Payment } from '../flows/payment';
import type { Mode } from '../flows/payment/hosts';
import type { Opening } from './openings';
import { Paying } from './paying';

const paying = (name: string, params: Partial<Paying> = {}): Opening => ({
  name,
  page: Paying,
  params: { ...params },
});

/** A visit's payment as it stands after some trouble, without the servers that would bring it about. */
const standing = (name: string, mode: Mode, come: (payment: Payment) => unknown): Opening =>
  paying(name, {
    stands: (payment) => {
      payment.choice.mode = mode;
      come(payment);
    },
  });

/** Puts a payment on the terminal into a state that only its own steps reach. */
const atTerminal = (name: string, fields: object): Opening =>
  standing(name, 'CR', ({ ways }) => Object.assign(ways.terminal, fields));
const OPEN = { transactionId: 'POS17', amount: '200.00' };

export const PAYMENT_OPENINGS: Opening[] = [
  paying('Registration payment', { kind: 'registration', charge: '150.00' }),
  paying('Visit payment'),
  paying('Bill payment', { kind: 'bill', charge: '150.75' }),
  paying('Deposit payment', { kind: 'deposit' }),
  paying('Bill paid out', { kind: 'bill', charge: '-20.00' }),
  paying('Nothing due', { charge: '0.00' }),
  standing('Card typed', 'CR', ({ choice }) => (choice.cardManual = true)),
  atTerminal('Terminal does not start', { startProblem: 'Set POS device Id in My Preference' }),
  atTerminal('Terminal cannot be asked', { ...OPEN, checkProblem: 'The line is busy.' }),
  atTerminal('Card paid, not saved', { ...OPEN, status: { approvalNo: '004711' } }),
  standing('Wallet paid, not saved', 'WA', (payment) => {
    Object.assign(payment.ways.wallet, { orderId: 'W17', txnId: 'G17' });
    payment.refusal = 'The clinic is closed.';
  }),
  standing('No answer to the save', 'CA', (payment) => Object.assign(payment['saving'], { unclear: {} })),
];
