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
  ['clinic ', [2]],
  ['undefined', []],
])('finds rows by name or code for "%s"', (typed, expected) => {
  expect(rowsMatching(rows, ['name', 'code'], typed)).toEqual(expected.map((at) => rows[at]));
});

it.each([
  ['012a', '012'],
  ['+974 3311-2233', '97433112233'],
  ['٠٥٣۱', '0531'],
  [undefined, ''],
])('a number field keeps the digits of "%s"', (typed, kept) => {
  expect(digitsOnly(typed)).toBe(kept);
});
