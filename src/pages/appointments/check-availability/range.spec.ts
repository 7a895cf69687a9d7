import { daysOf, rangeWith, weekFrom } from './range';

const range = weekFrom('2027-02-25');

it('shows eight days at first, over the end of a month', () => {
  expect(daysOf(range)).toHaveLength(8);
  expect(daysOf(range).slice(3, 5)).toEqual(['2027-02-28', '2027-03-01']);
});

it.each([
  ['an earlier first day keeps the last', { from: '2027-02-24' }, '2027-02-24', '2027-03-04'],
  ['a first day after the last shows a week from there', { from: '2027-03-10' }, '2027-03-10', '2027-03-17'],
  ['one day alone', { to: '2027-02-25' }, '2027-02-25', '2027-02-25'],
  ['a month at most', { to: '2027-09-01' }, '2027-02-25', '2027-03-27'],
])('%s', (_, change, from, to) => expect(rangeWith(range, change)).toEqual({ from, to }));

it('does not end before it begins', () => expect(rangeWith(range, { to: '2027-02-24' })).toBeUndefined());
