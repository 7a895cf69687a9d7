import type { PaymentFields } from '../../core/records/payment';
import type { Save, ServerReply } from '../../core/server/call';
import type { SaveOptions } from '../../core/server/server';
import type { Key } from '../../core/state/types';
import type { Amount } from '../../core/texts/money';
import type { About } from '../../core/screen/about';
import type { Mode } from './hosts';

/** The fields by which a save tells of its payment: the payment adds them to the page's own. */
type Added =
  | 'paymentType'
  | 'settlementType'
  | 'settlementTypeCode'
  | 'settlementDocRef'
  | 'bankCode'
  | 'resHeader'
  | 'posTransactionId'
  | 'transactionId'
  | 'chequeDate'
  | 'bankBranch'
  | 'settlements'
  | 'settlementAmount'
  | 'depositAmount'
  | 'chargeIndicator'
  | 'card'
  | 'cardNumber'
  | 'refNumber';

type Own<Body> = Body extends unknown ? Omit<Body, Added> : never;

/** What the clerk chose. */
export interface Choice {
  mode: Mode;
  /** The terminal was given up: card details are typed from now on. */
  cardManual: boolean;
}

export const newChoice = (): Choice => ({ mode: 'CA', cardManual: false });

/** What a page says of the thing that is paid. */
export interface PaymentOptions<Body, Data, Reply extends ServerReply<Data>> {
  /** The save that is paid for. */
  call: Save<Body, Data, Reply> & { movesMoney: true };
  /** Its body without the payment; made when it goes out. */
  body: () => Own<Body>;
  /** What is due; nothing while that is not known, or not valid. Zero is free of charge. */
  amount: () => Amount | undefined;
  payer: () => About;
  /** What is paid beside that, such as a bill or a visit; see `deed`. */
  of?: () => Key | undefined;
  /**
   * The save was done as it was `sent`, which may have been on an earlier page; `MODE_NAMES` has the name of its
   * `paymentType`. What was paid in advance may have been `unused` more, in hundredths.
   */
  done: (reply: Reply, sent: Body & PaymentFields, unused: number) => unknown;
  /** Asks anew what is due: the server has refused the save, and may want another amount. */
  renew?: () => Promise<unknown>;
  /** What a payment in advance must cover, where that is more than is due. */
  prepaidFor?: () => Amount | undefined;
  /**
   * What would be due without the patient's deposit, where that is less than `prepaidFor` or there is none: covered in
   * advance, it leaves the deposit alone. The page works out its amounts by `sparesDeposit`.
   */
  beforeDeposit?: () => Amount | undefined;
  repeats?: SaveOptions['repeats'];
  /** Covers the screen while it is saved. */
  busy?: SaveOptions['busy'];
}
