import { UnreadableAmount, hundredths, readAmount, roundTotal, shownAmount, splitCardNo } from './money';

describe('money', () => {
  it.each([
    [1.005, '1.01'],
    [0.615, '0.62'],
    [8.325, '8.33'],
    ['19.999', '20.00'],
    [0.1 + 0.2, '0.30'],
    [-2.5, '-2.50'],
    [5.5e-17, '0.00'],
    [undefined, '0.00'],
    ['', '0.00'],
    ['1,250.50', '1250.50'],
    ['١٢٥٠٫٥', '1250.50'],
    [' 12 ', '12.00'],
  ])('an amount has two decimals, half up: %s is %s', (amount, text) => {
    expect(roundTotal(amount)).toBe(text);
  });

  it('what is no amount is an error, never free of charge', () => {
    for (const text of ['12.5.0', 'free', 'NaN', '1e3', '-']) {
      expect(readAmount(text)).toBeUndefined();
      expect(() => hundredths(text)).toThrow(UnreadableAmount);
    }
  });

  it.each([
    [-20, '20.00'],
    ['1,250.5', '1250.50'],
    ['n/a', 'n/a'],
    [undefined, ''],
  ])('what a server says of money that has changed hands stops no page: %s', (amount, text) => {
    expect(shownAmount(amount)).toBe(text);
  });

  it('sums in whole hundredths do not drift', () => {
    const prices = Array.from({ length: 1000 }, () => '0.07');
    expect(prices.reduce((sum, price) => sum + hundredths(price), 0)).toBe(7000);
  });

  it('keeps the last four digits of a card, whatever the terminal puts between them', () => {
    expect(splitCardNo('4111-****-****-0042')).toBe('0042');
    expect(splitCardNo(4111_0042)).toBe('0042');
  });
});
