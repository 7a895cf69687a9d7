import { repositoryCall } from '../server/call';
import type { Key } from '../state/types';
import type { Amount } from '../texts/money';

/** Which phone asks, and which terminal. */
export interface Terminal {
  deviceSerialNo?: string;
  initiatedSource?: string;
}

/** What a card terminal says about a payment; it is through when both fields are there. */
export interface TerminalStatus {
  approvalNo?: string;
  instrumentReference?: Key;
  [field: string]: unknown;
}

export const uploadTransaction = repositoryCall<
  { totalAmount: Amount; paymentAmount: Amount } & Terminal,
  { transactionId?: string }
>('method_pos', '/uploadTransaction', { locale: false, saves: 'once' });

export const getTransactionStatus = repositoryCall<{ transactionId: string } & Terminal, TerminalStatus>(
  'method_pos',
  '/getTransactionStatus',
  { locale: false },
);

export const cancelTerminalTransaction = repositoryCall<
  { transactionId: Key; paymentAmount?: Amount } & Terminal,
  unknown
>('method_pos', '/cancelTransaction', { saves: true, locale: false, unjudged: true });
