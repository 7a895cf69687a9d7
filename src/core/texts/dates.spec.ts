import { ageOf, readDate, showDate, timeFromNow } from './dates';

const now = new Date(2027, 0, 15, 12, 0);

describe('dates', () => {
  it.each([
    ['2026-01-15', '1Y'],
    ['2026-01-16', '11M'],
    ['2026-12-06', '1M'],
    ['2026-12-26', '20D'],
    ['2027-01-15', '0D'],
    [undefined, '0D'],
    ['2027-01-19', '-3D'],
  ])('an age counts whole years, then months, then days: %s is %s', (birth, age) => {
    expect(ageOf(birth, now)).toBe(age);
  });

  it.each([
    [new Date(2027, 0, 15, 11, 55), '5 m ago'],
    [new Date(2027, 0, 15, 14, 0), 'in 2 h'],
    [new Date(2027, 0, 14, 11, 0), '1 d ago'],
    [new Date(2027, 0, 15, 11, 59, 50), '10 s ago'],
    [new Date(2024, 0, 15), '3 yrs ago'],
  ])('a moment is told in short words: %s', (moment, words) => {
    expect(timeFromNow(moment, now)).toBe(words);
  });

  it('shows nothing for an absent or unreadable date, and reads only the shape it is told', () => {
    expect(showDate(undefined)).toBe('');
    expect(showDate('soon')).toBe('');
    expect(showDate('2027-01-02T14:05:00', 'dateTime')).toBe('02 Jan 2027 14:05');
    expect(readDate('31/02/2027', 'DD/MM/YYYY')).toBeUndefined();
    expect(readDate('02/01/2027', 'DD/MM/YYYY')).toEqual(new Date(2027, 0, 2));
  });
});
