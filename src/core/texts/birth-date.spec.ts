import { birthDateError } from './birth-date';

describe('a birth date', () => {
  it.each([
    ['2027-01-15', 'Today_date_is_not_allowed_msg_reg'],
    ['2027-01-16', 'Future_date_is_not_allowed_msg_reg'],
    ['2027-01-14', undefined],
    ['1916-01-16', undefined],
    ['1916-01-15', 'Age_is_above_the_limit_msg_reg'],
    [undefined, undefined],
  ])('%s is answered with %s', (birth, error) => {
    expect(birthDateError(birth, new Date(2027, 0, 15, 9, 0))).toBe(error);
  });
});
