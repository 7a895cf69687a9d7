import type { EarlierOrder } from '../../core/records/order-calls';
import type { Resource } from '../../core/state/resource';

/** Tells of an earlier order of the same: when, by whom, and how it stands. */
export const earlierText = (resource: Pick<Resource, 'label' | 'getTime'>, order: EarlierOrder): string =>
  Object.entries({
    when: resource.getTime(order.orderedAt),
    who: order.orderedByName,
    status: order.lineOrderStatusText,
  }).reduce(
    (text, [name, value]) => text.replace(`{${name}}`, `\u2068${value ?? ''}\u2069`),
    resource.label('earlier_order_dcard'),
  );
