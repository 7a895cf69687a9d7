import { discountProblem } from './discount';
import { chargeOf, discountOn, payableOf, sharesOf } from './sums';

describe('what a patient pays', () => {
  const service = { totalServicePayable: '100.00', serviceGrossAmount: '100.00' };
  it.each([
    [
      'what is unbilled comes without its discount',
      { unbilledAmount: '80.00', discountAmount: '20.00' },
      8000,
    ],
    ['without it, the full price less the discount', { discountAmount: 20 }, 8000],
    ['its own discount takes off all', { unbilledAmount: '0.00', discountAmount: '100.00' }, 0],
    ['the patient has a share although nothing is unbilled', { unbilledAmount: 0 }, 10000],
    ['somebody else pays it all', { unbilledAmount: 0, totalServicePayable: '0.00' }, 0],
    ['nobody speaks of a share', { totalServicePayable: undefined }, 0],
    ['money that goes back', { unbilledAmount: '-20.00' }, -2000],
  ])('for a service: %s', (_, fields, charge) => {
    expect(chargeOf({ ...service, ...fields })).toBe(charge);
  });

  it('is never nothing because the server left the price out', () => {
    expect(() => chargeOf({ totalServicePayable: '100.00' } as typeof service)).toThrow('no amount');
  });

  it.each([
    // charge, discount, deposit, rounding; what each takes off, what is left
    ['nothing is given', 500_00, {}, 0, 0, 500_00],
    ['discount and deposit', 500_00, { discount: 50_00, deposit: 100_00 }, 50_00, 100_00, 350_00],
    ['a deposit that covers the rest', 500_00, { discount: 250_00, deposit: 300_00 }, 250_00, 250_00, 0],
    ['a discount above the charge', 40_00, { discount: 50_00, deposit: 10_00 }, 40_00, 0, 0],
    ['money that goes back', -20_00, { discount: 5_00, deposit: 10_00 }, 0, 0, -20_00],
    ['half a unit goes up', 99_50, { rounding: 'NEARINT' }, 0, 0, 100_00],
    ['less than half goes down', 99_49, { rounding: 'NEARINT' }, 0, 0, 99_00],
  ])('of a bill: %s', (_, charge, less, discount, deposit, payable) => {
    expect(payableOf(charge, less)).toEqual({ discount, deposit, payable });
  });

  it.each([
    [100, 'P', '12.5', 13, undefined],
    [500_00, 'P', '100', 500_00, undefined],
    [500_00, 'P', '100.5', 502_50, 'Discount_percentage_should_be_less_than_percent'],
    [500_00, 'A', '500', 500_00, undefined],
    [500_00, 'A', '500.01', 500_01, 'Discount_Amount_should_be_less_than_service_amount'],
    [500_00, 'P', '', 0, undefined],
  ] as const)('a discount on %s: %s %s', (charge, type, typed, off, problem) => {
    expect(discountOn(charge, type, typed)).toBe(off);
    expect(discountProblem(charge, type, typed)).toBe(problem);
  });

  it.each([
    // due, cash, cards; the amounts by card, what is still to pay
    ['the card takes the rest', 150_75, '100', [undefined], [50], 0],
    ['without cash', 150_75, '', [undefined], [150], 0],
    ['the last card takes what the first leaves', 150_00, '100', ['30', undefined], [30, 20], 0],
    ['something is left', 150_00, '100', ['30'], [30], 20],
    ['too much', 150_00, '100', ['80', undefined], [80, 0], -30],
  ])('in several modes: %s', (_, due, cash, cards, amounts, balance) => {
    expect(
      sharesOf(
        due,
        cash,
        cards.map((amount) => ({ amount })),
      ),
    ).toEqual({ amounts, balance });
  });
});
