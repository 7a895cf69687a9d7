import type { PlacedOrder } from '../../../core/records/order-calls';
import { groupsOf } from './order-groups';

it('groups orders by who placed them and how long ago, the newest first', () => {
  const order = (orderId: string, orderedBy: string, orderDate: string | number) =>
    ({ orderId, orderedBy, practitionerName: `Dr. ${orderedBy}`, orderDate }) as PlacedOrder;
  const groups = groupsOf(
    [
      order('1', 'A', '2027-01-02T08:00:00'),
      order('2', 'A', '2027-01-02T13:50:10'),
      order('3', 'B', new Date(2027, 0, 2, 13, 50, 20).valueOf()),
      order('4', 'A', '2027-01-02T13:50:30'),
    ],
    new Date('2027-01-02T14:00:00'),
  );
  const told = groups.map(({ name, time, orders }) => [
    name,
    time,
    orders.map(({ orderId }) => orderId).join(),
  ]);
  expect(told).toEqual([
    ['Dr. A', '10 m ago', '4,2'],
    ['Dr. B', '10 m ago', '3'],
    ['Dr. A', '6 h ago', '1'],
  ]);
});
