/*
 * Checks how typed numbers are cleaned and judged, and how countries are sorted. The expected
 * values rest on the metadata of libphonenumber-js and the region names of Intl.
 */
import { countriesIn, isValidNumber, isWholeNumber, withoutPrefix } from './phone-numbers';

it.each([
  ['33112233', '33112233', true],
  ['033112233', '33112233', true],
  ['+974 3311-2233', '33112233', true],
  ['974 3311 2233', '33112233', true],
  ['٣٣١١٢٢٣٣', '33112233', true],
  ['0033112233', '033112233', false],
  ['1234', '1234', false],
  ['', '', false],
])('reads the mobile number "%s"', (typed, mobile, valid) => {
  // Just one leading zero goes: "0033112233" keeps its second one and so is not valid.
  expect(withoutPrefix(typed, '974', 'QA')).toBe(mobile);
  expect(isValidNumber(mobile, 'QA')).toBe(valid);
});

it.each([
  ['QA', '3311223', '33112233'],
  ['AT', '6641234', '6641234567890'],
  ['NZ', '21123456', '2112345678'],
])('waits for the longest number of %s', (region, valid, whole) => {
  // "6641234" can exist in Austria but may still grow, so it is not whole.
  expect([isWholeNumber(valid, region), isWholeNumber(whole, region)]).toEqual([false, true]);
});

it('lists the main country of each dialling code first, by its name in the language of the phone', () => {
  const places = (lang: string, ...codes: string[]) =>
    countriesIn(lang)
      .map(({ iso }) => iso as string)
      .filter((iso) => codes.includes(iso));
  // Canada shares "1" with the United States and has a higher priority number, so it comes last
  // although its name sorts before Germany.
  expect(places('en', 'CA', 'DE', 'US', 'QA')).toEqual(['DE', 'QA', 'US', 'CA']);
  expect(places('ar', 'CA', 'DE', 'US', 'QA')).toEqual(['DE', 'US', 'QA', 'CA']);
  expect(countriesIn('ar').find(({ iso }) => iso === 'QA')).toEqual({
    name: 'قطر',
    iso: 'QA',
    dialCode: '974',
    priority: 0,
  });
});
