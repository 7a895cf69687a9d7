import { centralCall, repositoryCall, type Upload } from '../../core/server/call';
import type { Key } from '../../core/state/types';
import { cancelTerminalTransaction } from '../../core/records/terminal';

export const changePin = centralCall<
  { app: 'E'; oldPin: string; newPin: string },
  { success?: boolean; token?: string }
>('method_persons', '/changepin', { saves: 'once' });

/** Takes `personId`, `filename` and, for a new photo, `upload`; without it, the photo is removed. */
export const changePhoto = centralCall<Upload, { filePublicLink?: string }>('method_persons', '/photo', {
  locale: false,
  saves: true,
});

/** A payment that a card terminal still waits for. */
export interface OpenTransaction {
  SOURCE_TXN_ID: Key;
  /** In hundredths. */
  TXN_AMOUNT: number;
  TXN_START_DTTM?: string;
}

export const getOpenTransactions = repositoryCall<{ initiatedSource?: string }, OpenTransaction[]>(
  'method_pos',
  '/getOpenTransactions',
);

/** Cancels one of these; unlike payments, it does not name the phone. */
export const cancelOpenTransaction = { ...cancelTerminalTransaction, locale: true };
