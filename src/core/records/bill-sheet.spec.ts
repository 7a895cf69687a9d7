import { readBill } from './bill-sheet';
import { givenBack } from './payment';

it('reads a bill whose figures add up', () => {
  const total = { billAmount: 150.75, discAmount: '10.00', paidAmount: '50.00', totalOutstanding: '90.00' };
  const bill = readBill({ billTotal: [total], serviceDetails: [] });
  expect(bill).toMatchObject({ charges: 150_75, deposit: 0, outstanding: 90_00, rounding: -75 });
  expect(() => readBill({ billTotal: [] })).toThrow();
  // Nothing due, and nobody said so.
  expect(readBill({ billTotal: [{ paidAmount: 50 }] })).toMatchObject({
    ...{ charges: 0, paid: 50_00, rounding: 0, lines: [], outstanding: undefined },
  });
});

it.each([
  ['CA=180.00', ['CA 180.00']],
  ['CA=300.00,CR=200.00,CHQ=1.00', ['CA 300.00', 'CR 200.00', 'CHQ 1.00']],
  ['CA=', []],
  [undefined, []],
])('reads what was given back: %s', (text, parts) => {
  expect(givenBack(text).map(({ mode, amount }) => `${mode} ${amount}`)).toEqual(parts);
});
