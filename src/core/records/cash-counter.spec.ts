import { cashCounterOf } from './cash-counter';

const free = { cashCounterCode: 1, cashCounterName: 'Free' };
const taken = { ...free, cashCounterName: 'Taken', LoginBy: 'R2' };
const own = { ...free, cashCounterName: 'Own', LoginBy: 'R1' };

it.each([
  ['their own counter, beside free ones', [free, own], 'active', 'Own'],
  ['a free counter', [taken, free], 'select', undefined],
  ['counters of others only', [taken, { ...free, loginDateTime: '2027-01-01' }], 'no-select', undefined],
  ['none', [], 'no-user', undefined],
  ['no list at all', undefined, 'no-user', undefined],
])('a user with %s', (_, rows, state, counterName) => {
  expect(cashCounterOf(rows, 'R1')).toMatchObject({ state, users: rows ?? [] });
  expect(cashCounterOf(rows, 'R1').counterName).toBe(counterName);
});
