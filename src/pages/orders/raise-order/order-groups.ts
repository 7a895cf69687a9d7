import dayjs from 'dayjs';
import type { PlacedOrder } from '../../../core/records/order-calls';
import { timeFromNow } from '../../../core/texts/dates';
import { groupData } from '../../../core/texts/group';

/** What somebody ordered at about one time. */
export interface OrderGroup {
  name: string;
  /** "5 m ago" */
  time: string;
  orders: PlacedOrder[];
}

/** Orders by who placed them and how long ago, the newest first. */
export function groupsOf(orders: readonly PlacedOrder[], now: Date): OrderGroup[] {
  const momentOf = ({ orderDate = 0 }: PlacedOrder) => dayjs(orderDate).valueOf() || 0;
  const newestFirst = [...orders].sort((one, other) => momentOf(other) - momentOf(one));
  const timeOf = ({ orderDate }: PlacedOrder) => timeFromNow(orderDate, now);
  return groupData(newestFirst, (order) => [order.orderedBy, timeOf(order)]).map((group) => ({
    name: group[0]!.practitionerName,
    time: timeOf(group[0]!),
    orders: group,
  }));
}
