import type { UnbilledService } from '../../core/records/bill';
import type { DirectService } from '../../core/records/order-calls';
import { sameKey } from '../../core/server/same-key';
import { amountText, hundredths, readAmount, sum } from '../../core/texts/money';

/** A direct service with what the patient would pay for it, when that is known. */
export type ChargedService = DirectService & { amount?: string };

export function withAmounts(
  services: readonly DirectService[],
  unbilled: readonly UnbilledService[],
): ChargedService[] {
  return services.map((service) => {
    const charged = unbilled.find(
      ({ moduleId, orderId, orderLine }) =>
        moduleId === service.moduleId &&
        sameKey(orderId, service.orderId) &&
        sameKey(orderLine, service.orderLineNumber),
    );
    const amount = readAmount(charged?.unbilledAmount);
    return amount === undefined ? service : { ...service, amount: amountText(amount) };
  });
}

/** Nothing as soon as one of the amounts is not known. */
export function sumOf(services: readonly ChargedService[]): number | undefined {
  if (!services.length || services.some(({ amount }) => amount === undefined)) return undefined;
  return sum(services.map(({ amount }) => hundredths(amount)));
}
