import { generate } from 'lean-qr';
import { toPngBuffer } from 'lean-qr/extras/node_export';
import { checkQrTransaction, initQrTransaction, refundWallet } from '../src/core/records/wallet';
import { Refusal, type Answers } from './answers';
import type { World } from './world';

/** An order that a customer pays with the wallet on their phone. */
export interface WalletOrder {
  orderId: string;
  amount: string;
  state: 'open' | 'paid' | 'refunded';
  /** How often staff have asked for it. */
  checks: number;
  /** The id of the save that was paid with it. */
  usedBy?: unknown;
}

/** The wallet's provider, whose customers have paid when staff ask for the second time. */
export function wallet(answers: Answers): void {
  answers.on(
    initQrTransaction,
    ['amount', 'ipAddress', 'orderDetails', 'facilityId', 'reqParams'],
    ({ amount }, { world }) => {
      if (!(Number(amount) > 0)) throw new Refusal('The wallet takes no such amount.');
      const orderId = `W${world.walletOrders.length + 1}`;
      world.walletOrders.push({ orderId, amount, state: 'open', checks: 0 });
      const code = generate(`practice-wallet:${orderId}?amount=${amount}`);
      return { orderId, path: Buffer.from(toPngBuffer(code, { scale: 8 })).toString('base64') };
    },
  );

  answers.on(checkQrTransaction, ['transactionId', 'ipAddress'], ({ transactionId }, { world }) => {
    const order = orderOf(world, transactionId);
    order.checks++;
    if (order.state === 'open' && order.checks > 1) order.state = 'paid';
    return order.state === 'paid' ? [{ txnGuid: `${order.orderId}-PAID` }] : [];
  });

  answers.on(refundWallet, ['transactionId', 'amount'], ({ transactionId, amount }, { world }) => {
    const order = orderOf(world, transactionId);
    if (order.usedBy) throw new Refusal('This payment was used, and cannot be refunded.');
    if (order.state === 'open') throw new Refusal('This order was never paid.');
    if (order.amount !== amount) throw new Refusal(`The customer paid ${order.amount}.`);
    order.state = 'refunded';
    return { state: 'S' as const, orderId: order.orderId, txnId: { refundTxnGuid: `${order.orderId}-BACK` } };
  });
}

function orderOf(world: World, id: string): WalletOrder {
  const order = world.walletOrders.find(({ orderId }) => orderId === id);
  if (!order) throw new Refusal('The wallet does not know this order.');
  return order;
}
