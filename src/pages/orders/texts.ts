import type { EarlierOrder } from '../../core/records/order-calls';
import type { OrderConcept } from '../../core/records/order';
import type { Resource } from '../../core/state/resource';
import { localName, type LabelKey } from '../../core/texts/labels';

/** A text with the name of something to order in it. */
export const textAbout = (
  resource: Pick<Resource, 'label' | 'lang'>,
  text: LabelKey,
  { label, localLabel }: OrderConcept,
): string =>
  resource.label(text).replace('{what}', `\u2068${localName(label, localLabel, resource.lang)}\u2069`);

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
