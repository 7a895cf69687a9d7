import { ageError, birthDateError, birthOf } from './birth-date';

const now = new Date(2027, 0, 15, 9, 0);

describe('a birth date', () => {
  it.each([
    ['2027-01-15', 'Today_date_is_not_allowed_msg_reg'],
    ['2027-01-16', 'Future_date_is_not_allowed_msg_reg'],
    ['2027-01-14', undefined],
    ['1916-01-16', undefined],
    ['1916-01-15', 'Age_is_above_the_limit_msg_reg'],
    [undefined, undefined],
  ])('%s is answered with %s', (birth, error) => {
    expect(birthDateError(birth, now)).toBe(error);
  });
});

describe('an age', () => {
  it.each([
    ['1', 'D', undefined],
    ['110', 'Y', undefined],
    ['111', 'Y', 'Age_is_above_the_limit_msg_reg'],
    ['1332', 'M', 'Age_is_above_the_limit_msg_reg'],
    ['99999999', 'Y', 'Age_is_above_the_limit_msg_reg'],
    ['0', 'M', 'Zero_not_allowed_msg_reg'],
    ['2.5', 'Y', 'Please_enter_number_msg_reg'],
    ['-3', 'Y', 'Please_enter_number_msg_reg'],
  ] as const)('%s %s is answered with %s', (age, unit, error) => {
    expect(ageError(age, unit, now)).toBe(error);
  });

  it('counts back in its unit', () => {
    expect([birthOf('42', 'Y', now), birthOf('2', 'M', now), birthOf('15', 'D', now)]).toEqual([
      '1985-01-15',
      '2026-11-15',
      '2026-12-31',
    ]);
  });
});
