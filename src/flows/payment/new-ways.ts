import type { ServerReply } from '../../core/server/call';
import { hundredths } from '../../core/texts/money';
import type { Host } from './hosts';
import { CardTerminal, Wallet, type Desk } from './machines';
import type { PaymentOptions } from './options';
import type { Payment } from './payment';
import { Prepaid } from './prepaid';
import { Cash, Cheque, SeenWallet, SeveralModes, TypedCard } from './ways';

/** What the clerk enters for what is due, with nothing in it yet. */
export const newEntries = ({ texts }: Host, due = 0) => ({
  cash: new Cash(),
  card: new TypedCard(),
  cheque: new Cheque(),
  seenWallet: new SeenWallet(),
  several: new SeveralModes(due, texts),
});

/** Every way to pay. */
export function newWays(
  payment: Pick<Payment, 'host' | 'due' | 'amount' | 'payer' | 'release'>,
  desk: Desk,
  options: PaymentOptions<object, unknown, ServerReply>,
  renewCode: () => void,
  isWanted: (amount: string) => boolean,
) {
  const { host } = payment;
  const amount = () => payment.amount;
  return {
    ...newEntries(host),
    prepaid: new Prepaid(
      desk,
      () => payment.payer.patientId,
      () => (options.prepaidFor ? hundredths(options.prepaidFor()) : payment.due),
      host.texts.checkReference,
    ),
    terminal: new CardTerminal(desk, amount, host.texts.checkStatus, payment),
    wallet: new Wallet(
      desk,
      () => ({
        amount: amount(),
        ipAddress: desk.resource.walletIpAddress,
        orderDetails: host.walletOrder?.(payment.payer) ?? '',
        facilityId: desk.resource.facilityId,
        patientId: payment.payer.patientId,
        reqParams: { locale: desk.resource.lang, ...options.body(), ...host.fields({}, amount(), false) },
        mobileNo: payment.payer.mobile,
      }),
      renewCode,
      payment,
      isWanted,
    ),
  };
}

export type Ways = ReturnType<typeof newWays>;
