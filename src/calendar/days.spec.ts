/*
 * Checks the date arithmetic and the placing of events with fixed dates around the turn of 2027.
 * Two helpers build local dates from short texts, and the cases compare whole results, so order
 * counts as well as content.
 */
import { addMonths, daysFromWeek, eventsOn, placeEvents, type CalendarEvent } from './days';

/**
 * Without a zone the text is read as local time, as addDays builds its dates, so the cases hold in
 * any zone.
 */
const day = (text: string) => new Date(`${text}T00:00`);
const event = (
  title: string,
  start: string,
  end: string,
  more: Partial<CalendarEvent> = {},
): CalendarEvent => ({
  title,
  startTime: new Date(`2027-01-${start}`),
  endTime: new Date(`2027-01-${end}`),
  ...more,
});

it.each([
  ['2027-01-31', 1, '2027-02-28'],
  ['2027-01-31', 2, '2027-03-31'],
  ['2027-03-31', -1, '2027-02-28'],
  ['2027-12-31', 1, '2028-01-31'],
  ['2028-01-30', 1, '2028-02-29'],
])('%s and %i months are %s', (from, count, to) => expect(addMonths(day(from), count)).toEqual(day(to)));

// 2 January 2027 is a Saturday, weekday 6: a week from Sunday goes back (6 - 0 + 7) % 7 = 6 days,
// one from Saturday none.
it.each([
  ['2027-01-02', 0, '2026-12-27'],
  ['2027-01-02', 6, '2027-01-02'],
  ['2027-01-03', 1, '2026-12-28'],
])('the week of %s begins on weekday %i with %s', (date, start, first) =>
  expect(daysFromWeek(day(date), start, 7)[0]).toEqual(day(first)),
);

// An event without length at midnight still belongs to the day it starts, though its end is not
// after that midnight.
it('has an event on each day that it touches, and not on the one at whose midnight it ends', () => {
  const events = [
    event('night', '01T22:00', '02T06:00'),
    event('evening', '01T20:00', '02T00:00'),
    event('two days', '01T00:00', '03T00:00', { allDay: true }),
    event('no time at all', '02T00:00', '02T00:00'),
  ];
  const on = (date: string) => eventsOn(events, day(date)).map(({ title }) => title);
  expect(on('2027-01-01')).toEqual(['night', 'evening', 'two days']);
  expect(on('2027-01-02')).toEqual(['night', 'two days', 'no time at all']);
  expect(on('2027-01-03')).toEqual([]);
});

describe('in the hours of a day', () => {
  const place = (events: CalendarEvent[], [startHour, endHour] = [0, 24]) =>
    placeEvents(events, day('2027-01-02'), { startHour: startHour!, endHour: endHour!, hourParts: 2 }).map(
      ({ event: { title }, start, length, lane, lanes }) => [title, start, length, `${lane + 1}/${lanes}`],
    );

  // "second" takes the lane that "first" leaves at row 18. At row 20 both lanes are free, so
  // "later" begins a new group with one lane.
  it('puts what overlaps side by side, and only that', () => {
    const events = [
      event('long', '02T08:00', '02T10:00'),
      event('first', '02T08:30', '02T09:00'),
      event('second', '02T09:00', '02T09:30'),
      event('later', '02T10:00', '02T10:15'),
      event('all day', '02T00:00', '03T00:00', { allDay: true }),
    ];
    expect(place(events)).toEqual([
      ['long', 16, 4, '1/2'],
      ['first', 17, 1, '2/2'],
      ['second', 18, 1, '2/2'],
      ['later', 20, 0.5, '1/1'],
    ]);
  });

  it('cuts off what lies on other days and outside the shown hours', () => {
    const events = [
      event('from yesterday', '01T22:00', '02T09:00'),
      event('into tomorrow', '02T19:00', '03T02:00'),
      event('too early', '02T06:00', '02T08:00'),
      event('too late', '02T20:00', '02T21:00'),
    ];
    // Twelve hours make 24 rows. "into tomorrow" runs from row 22 to 32 and is cut at 24; "too
    // early" ends at row 0 and "too late" starts at 24, so both drop out.
    expect(place(events, [8, 20])).toEqual([
      ['from yesterday', 0, 2, '1/1'],
      ['into tomorrow', 22, 2, '1/1'],
    ]);
  });
});
