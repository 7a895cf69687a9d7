import type { VisitFields } from '../../../core/records/visit-calls';
import { payable, quoteOf } from './quote';

const fields = { clinicCode: 'GENM1' } as VisitFields;
const row = (patientPayable: unknown, unadjustedDeposit?: string) =>
  ({ serviceCode: 'NEW', totalCharge: '200.00', patientPayable, unadjustedDeposit }) as never;

it('adds up what the patient pays', () => {
  expect(quoteOf(fields, [row('40.00', '100.00'), row('60.50')])).toMatchObject({
    charge: 100_50,
    freeDeposit: 100_00,
  });
  expect(quoteOf(fields, [row('0.00')]).charge).toBe(0);
});

it.each([[undefined], [[]], [[row(undefined)]], [[row('40.00'), row('n/a')]]])(
  'takes no answer without a charge for a free visit: %j',
  (rows) => {
    expect(() => quoteOf(fields, rows)).toThrow();
  },
);

it.each([
  ['nothing off', '0.00', false, [0, 0, 500_00]],
  ['a discount', '250.00', false, [250_00, 0, 250_00]],
  ['both, never below nothing', '250.00', true, [250_00, 250_00, 0]],
  ['a deposit that is more than the charge', '0.00', true, [0, 300_00, 200_00]],
])('leaves to pay with %s', (_, discAmount, usesDeposit, expected) => {
  const quote = { fields, charge: 500_00, freeDeposit: 300_00, usesDeposit };
  const left = payable(quote, { discAmount } as never);
  expect([left.discount, left.deposit, left.payable]).toEqual(expected);
});
