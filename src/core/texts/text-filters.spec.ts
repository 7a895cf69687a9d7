import { digitsOnly, rowsMatching } from './text-filters';

const rows = [
  { name: 'Heart clinic', code: 'CARD1' },
  { name: 'Eye Clinic', code: 'OPH1' },
  { name: 'Clinic of the ear', code: 'ENT' },
  { code: 'EYE2' },
];

it.each([
  ['   ', [0, 1, 2, 3]],
  ['eYe', [1, 3]],
  ['card', [0]],
  [' clinic', [0, 1]],
  ['clinic ', [0, 1, 2]],
  ['heart ', [0]],
  // Nothing has these blanks.
  ['card ', [0]],
  [' ear  ', [2]],
  ['\u200fEYE٢', [3]],
  ['undefined', []],
])('finds rows by name or code for "%s"', (typed, expected) => {
  const found = rowsMatching(rows, ({ name, code }) => [name, code], typed);
  expect(found).toEqual(expected.map((at) => rows[at]));
});

it.each([
  ['012a', '012'],
  ['+974 3311-2233', '97433112233'],
  ['٠٥٣۱', '0531'],
  [undefined, ''],
])('a number field keeps the digits of "%s"', (typed, kept) => {
  expect(digitsOnly(typed)).toBe(kept);
});
