import { isTooLate, momentOf, pickedOf } from './moments';
import { coded, section } from './testing';

const now = new Date(2027, 0, 2, 14, 5);

it.each([
  ['date', '2027-01-05', new Date(2027, 0, 5, 12)],
  ['dateAndTime', '2027-01-05T08:30', new Date(2027, 0, 5, 8, 30)],
  ['time', '08:30', new Date(2027, 0, 2, 8, 30)],
] as const)('what a %s picker gives comes back to it', (type, picked, moment) => {
  const selected = momentOf(section(type), picked, now);
  expect(selected).toBe(moment.toISOString());
  expect(pickedOf(section(type, { selected }))).toBe(picked);
});

describe('with the rule against past dates', () => {
  const ruled = { restrictPastDateEntry: 'Y' };

  it.each([
    ['yesterday', section('date', ruled), '2027-01-01', true],
    ['today', section('date', ruled), '2027-01-02', false],
    ['23 hours ago', section('dateAndTime', ruled), '2027-01-01T15:05', false],
    ['24 hours ago', section('dateAndTime', ruled), '2027-01-01T14:05', true],
    [
      'long ago in a coded section that says "N"',
      coded('date', { restrictPastDateEntry: 'N' }),
      '2020-01-01',
      true,
    ],
    ['long ago without the rule', section('date', { restrictPastDateEntry: 'N' }), '2020-01-01', false],
  ])('%s', (_, section, picked, refused) => {
    expect(isTooLate(section, momentOf(section, picked, now), now)).toBe(refused);
  });
});
