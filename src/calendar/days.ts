/** An entry of the calendar. */
export interface CalendarEvent {
  title: string;
  startTime: Date;
  endTime: Date;
  allDay?: boolean;
  /** The CSS colour of its mark in the plain views. */
  colorCode?: string;
  /** The views for appointments mark tasks apart. */
  isTask?: boolean;
}

/** The days on screen, both included. */
export interface CalendarRange {
  startTime: Date;
  endTime: Date;
}

/** By the calendar, not by hours: not every day has 24. */
export const addDays = (date: Date, count: number): Date =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + count);

/** The first day of a month, so many from that of a date: the 31st of January has no counterpart in the next. */
export const monthOf = (date: Date, count = 0): Date =>
  new Date(date.getFullYear(), date.getMonth() + count, 1);

/** The same day so many months on, or the last of that month. */
export function addMonths(date: Date, count: number): Date {
  const first = monthOf(date, count);
  const last = addDays(monthOf(first, 1), -1).getDate();
  return addDays(first, Math.min(date.getDate(), last) - 1);
}

export const isSameDay = (one: Date | undefined, other: Date): boolean =>
  one?.toDateString() === other.toDateString();

/** So many days from the start of the week that holds a date; weeks start on a weekday from 0, Sunday. */
export function daysFromWeek(date: Date, startingDay: number, count: number): Date[] {
  const before = (date.getDay() - startingDay + 7) % 7;
  return Array.from({ length: count }, (_, at) => addDays(date, at - before));
}

/** What touches a day; an event that ends at midnight is over by then. */
export const eventsOn = (events: readonly CalendarEvent[], date: Date): CalendarEvent[] => {
  const day = addDays(date, 0);
  const next = addDays(day, 1);
  return events.filter(({ startTime, endTime }) => startTime < next && (startTime >= day || endTime > day));
};

/** What the templates of events draw. */
export interface DisplayEvent {
  event: CalendarEvent;
}

/** An event with its place in the hours of a day. */
export interface PlacedEvent extends DisplayEvent {
  /** Where it starts and how long it is, in rows from the first one. */
  start: number;
  length: number;
  /** Its place beside others at the same time, and how many places there are. */
  lane: number;
  lanes: number;
}

/** Puts the timed events of a day into rows, of which an hour has `hourParts`; those that overlap stand side by side. */
export function placeEvents(
  events: readonly CalendarEvent[],
  date: Date,
  { startHour, endHour, hourParts }: { startHour: number; endHour: number; hourParts: number },
): PlacedEvent[] {
  const day = addDays(date, 0);
  const next = addDays(day, 1);
  const rows = (endHour - startHour) * hourParts;
  /** By the clock on the wall, which the rows show. */
  const rowAt = (time: Date) => {
    const hours = time < day ? 0 : time >= next ? 24 : time.getHours() + time.getMinutes() / 60;
    return (hours - startHour) * hourParts;
  };
  const placed = eventsOn(events, day)
    .filter(({ allDay }) => !allDay)
    .map((event) => ({ event, from: rowAt(event.startTime), to: rowAt(event.endTime) }))
    .filter(({ from, to }) => from < rows && (to > 0 || from >= 0))
    .map(({ event, from, to }) => {
      const start = Math.max(from, 0);
      // What takes no time can still be read and tapped.
      return { event, start, length: Math.max(Math.min(to, rows) - start, 0.5), lane: 0, lanes: 1 };
    })
    .sort((one, other) => one.start - other.start || other.length - one.length);

  let together: PlacedEvent[] = [];
  /** Where each lane is free again. */
  let ends: number[] = [];
  for (const entry of placed) {
    if (ends.every((end) => end <= entry.start)) [together, ends] = [[], []];
    const free = ends.findIndex((end) => end <= entry.start);
    entry.lane = free < 0 ? ends.length : free;
    ends[entry.lane] = entry.start + entry.length;
    together.push(entry);
    for (const other of together) other.lanes = ends.length;
  }
  return placed;
}
