import type { PaymentFields, PaymentIn } from '../../core/records/payment';
import type { Bank } from '../../core/records/master-calls';
import { showDate } from '../../core/texts/dates';
import type { LabelKey } from '../../core/texts/labels';
import { amountText } from '../../core/texts/money';
import { sharesOf } from './sums';

/** What a save tells of its payment. A deposit's wallet payment has no order. */
export type Told = PaymentFields | Omit<PaymentIn<'PAYTM'>, 'transactionId'>;

/** One way to pay: what the clerk enters for it, and what the save tells of it. */
export interface Way {
  /** What still has to be entered, as the clerk reads it. */
  readonly missing?: LabelKey;
  /** How much of it, in hundredths, where that is an amount. */
  readonly missingAmount?: number;
  /** What the main button does now, when it is not the save itself. */
  readonly action?: LabelKey;
  /** Does that, and tells whether the payment can be saved now. */
  prepare?(): Promise<boolean>;
  fields(): Told;
}

const CARD_DIGITS = 4;

/** The last digits of a card, and the number by which its payment was approved. */
export interface CardDetails {
  cardNo: string;
  approvalNo: string;
}

const isCard = ({ cardNo, approvalNo }: CardDetails) => cardNo.length === CARD_DIGITS && !!approvalNo;

/** Nothing is due. */
export const NOTHING: Way = { fields: () => ({}) };

/** It is charged now, and paid some other time. */
export const LATER: Way = { fields: () => ({}) };

export class Cash implements Way {
  collected = false;

  get missing(): LabelKey | undefined {
    return this.collected ? undefined : 'tick_cash_pay';
  }

  fields(): PaymentIn<'CA'> {
    return { paymentType: 'CA', settlementType: 'CA', settlementDocRef: null, bankCode: null };
  }
}

/** A card that was paid with on another terminal, typed from its slip. */
export class TypedCard implements Way, CardDetails {
  cardNo = '';
  approvalNo = '';

  get missing(): LabelKey | undefined {
    return isCard(this) ? undefined : 'type_card_pay';
  }

  fields(): PaymentIn<'CR'> {
    const { cardNo: settlementDocRef, approvalNo: bankCode } = this;
    return { paymentType: 'CR', settlementType: 'CR', settlementDocRef, bankCode };
  }
}

export class Cheque implements Way {
  chequeNo = '';
  /** YYYY-MM-DD */
  chequeDate = '';
  bankCode = '';
  bankName = '';
  branch = '';

  take({ bankCode, bankName }: Bank): void {
    const [name = '', branch = ''] = bankName.split('-');
    Object.assign(this, { bankCode, bankName: name, branch });
  }

  get missing(): LabelKey | undefined {
    const { chequeNo, chequeDate, bankCode, branch } = this;
    if (chequeDate > showDate(new Date(), 'day')) return 'future_cheque_pay';
    return chequeNo && chequeDate && bankCode && branch ? undefined : 'fill_cheque_pay';
  }

  fields(): PaymentIn<'CHQ'> {
    return {
      paymentType: 'CHQ',
      settlementType: 'CHQ',
      settlementDocRef: this.chequeNo,
      bankCode: this.bankCode,
      chequeDate: showDate(this.chequeDate, 'field'),
      bankBranch: this.branch,
    };
  }
}

/** A wallet payment that the clerk has seen, where the phone does not ask the wallet itself. */
export class SeenWallet implements Way {
  paid = false;
  refNo = '';

  get missing(): LabelKey | undefined {
    return this.paid && this.refNo ? undefined : 'type_wallet_reference_pay';
  }

  fields(): Told {
    return { paymentType: 'PAYTM', settlementType: 'PAYTM', settlementDocRef: this.refNo, bankCode: '' };
  }
}

/** A card's share of a payment in several modes. */
export interface CardShare extends CardDetails {
  /** Without one, the card takes what the others leave. */
  amount?: string;
}

const newCard = (): CardShare => ({ cardNo: '', approvalNo: '' });

/** Cash and one or more cards, in whole units. */
export class SeveralModes implements Way {
  cash = '';
  cards = [newCard()];

  constructor(
    private readonly due: number,
    private readonly texts: { outstanding: LabelKey; excess: LabelKey },
  ) {}

  get shares() {
    return sharesOf(this.due, this.cash, this.cards);
  }

  /** What is let go because the parts are whole amounts, in hundredths. */
  get writtenOff(): number {
    return this.due % 100;
  }

  /** Another card, while something is still to be paid. */
  addCard(): void {
    if (this.shares.balance > 0) this.cards.push(newCard());
  }

  removeCard(card: CardShare): void {
    if (this.cards.length > 1) this.cards = this.cards.filter((other) => other !== card);
  }

  get missing(): LabelKey | undefined {
    if (!this.isWhole) return 'whole_amounts_pay';
    const { amounts, balance } = this.shares;
    if (balance) return balance > 0 ? this.texts.outstanding : this.texts.excess;
    if (!amounts.every(Boolean)) return 'card_without_amount_pay';
    return this.cards.every(isCard) ? undefined : 'type_card_pay';
  }

  get missingAmount(): number {
    return this.isWhole ? Math.abs(this.shares.balance) * 100 : 0;
  }

  private get isWhole(): boolean {
    const typed = [this.cash, ...this.cards.map(({ amount }) => amount ?? '')];
    return typed.every((amount) => /^\d*$/.test(amount));
  }

  fields(): PaymentIn<'ML'> {
    const { amounts } = this.shares;
    const cash = { settlementType: 'CA', settlementDocRef: null, bankCode: null } as const;
    return {
      paymentType: 'ML',
      settlementType: 'ML',
      settlementDocRef: null,
      bankCode: null,
      settlements: [
        ...(Number(this.cash) ? [{ ...cash, settlementAmount: wholeUnits(Number(this.cash)) }] : []),
        ...this.cards.map(({ cardNo, approvalNo }, at) => ({
          settlementType: 'CR' as const,
          settlementAmount: wholeUnits(amounts[at]!),
          settlementDocRef: cardNo,
          bankCode: approvalNo,
        })),
      ],
    };
  }
}

const wholeUnits = (units: number) => amountText(units * 100);
