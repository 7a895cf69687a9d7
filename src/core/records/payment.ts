import type { LabelKey } from '../texts/labels';
import type { TerminalStatus } from './terminal';

/** One part of a payment in several modes, in whole units of the currency. */
export interface Settlement {
  settlementType: 'CA' | 'CR';
  settlementAmount: string;
  /** The last four digits of a card. */
  settlementDocRef: string | null;
  /** The approval number of a card. */
  bankCode: string | null;
}

interface Modes {
  /** Cash, both ways. */
  CA: { settlementDocRef: null; bankCode: null };
  /** A card: its last four digits and the approval number, typed or told by the terminal. */
  CR: {
    settlementDocRef: string;
    bankCode: string;
    resHeader?: TerminalStatus;
    posTransactionId?: string;
  };
  /** A wallet: the wallet's own number of the payment, and the order that was paid. */
  PAYTM: { settlementDocRef: string; bankCode: ''; transactionId: string };
  /** Paid in advance: the reference, and its transaction. */
  ON: { settlementDocRef: string; bankCode: ''; transactionId: string };
  /** A cheque: its number, the bank's code, its date as DD/MM/YYYY, and the branch. */
  CHQ: { settlementDocRef: string; bankCode: string; chequeDate: string; bankBranch: string };
  ML: { settlementDocRef: null; bankCode: null; settlements: Settlement[] };
}

export type PaymentMode = keyof Modes;

/** What staff call each mode. */
export const MODE_NAMES: Record<PaymentMode, LabelKey> = {
  CA: 'Cash_mode_of_payment_label_unset_opBl',
  CR: 'Card_mode_of_payment_label_unset_opBl',
  PAYTM: 'Wallet_mode_of_payment_label_unset_opBl',
  ON: 'Prepaid_mode_of_payment_label_unset_opBl',
  CHQ: 'Cheque_mode_of_payment_label_unset_opBl',
  ML: 'Multiple_mode_of_payment_label_unset_opBl',
};

/** What comes of a visit, bill or receipt that was cancelled. */
export interface Cancelled {
  /** What the patient gets back: "CA=180.00", or several modes joined by ",". */
  cancelledReceiptAmount?: string;
}

/** Reads what was given back: "CA=300.00,CR=200.00" is an amount in cash and one to a card. */
export function givenBack(text = ''): { mode: string; amount: string }[] {
  return text
    .split(',')
    .map((pair) => pair.split('='))
    .flatMap(([mode = '', amount]) => (amount ? [{ mode, amount }] : []));
}

/** What a save tells of the payment in one mode. */
export type PaymentIn<Mode extends PaymentMode> = {
  [Type in Mode]: { paymentType: Type; settlementType: Type } & Modes[Type];
}[Mode];

/** What a save tells of its payment; nothing where nothing is due. */
export type PaymentFields = PaymentIn<PaymentMode> | { paymentType?: never; settlementType?: never };

/** A discount that is given with a save. */
export interface DiscountFields {
  /** Whether `discount` is an amount, or a percentage of what there is to pay before any deposit. */
  disType?: 'P' | 'A';
  /** What was typed for the whole bill, or the sum of what was given on services. */
  discount?: string;
  /** What it takes off in all, as an amount. */
  discAmount?: string;
  discountReasonCode?: string;
  discountReason?: string;
}

/** What comes of a save that was paid for. */
export interface PaidBill {
  billNo: string;
  receiptNo?: string;
  billAmount: string;
  paidAmount: string;
  /** The bill and receipt as an HTML document. */
  printFormat: string;
}
