import dayjs from 'dayjs';
import { daysFrom } from '../../../core/records/availability';
import { daysBetween, showDate } from '../../../core/texts/dates';

/** The first and the last day that are shown, YYYY-MM-DD. */
export interface Range {
  from: string;
  to: string;
}

const LONGEST = 31;

const after = (day: string, count: number) => showDate(dayjs(day).add(count, 'day'), 'day');

/** Eight days, so that the same weekday shows twice. */
export const weekFrom = (from: string): Range => ({ from, to: after(from, 7) });

export const lastAfter = (from: string): string => after(from, LONGEST - 1);

/** The range with another first or last day; nothing when a day is missing or it would end before it begins. */
export function rangeWith(range: Range, change: Partial<Range>): Range | undefined {
  const { from, to } = { ...range, ...change };
  if (!from || !to) return undefined;
  if (to < from) return change.from ? weekFrom(from) : undefined;
  return { from, to: to < lastAfter(from) ? to : lastAfter(from) };
}

export const daysOf = ({ from, to }: Range): string[] => daysFrom(from, daysBetween(from, to) + 1);
