import dayjs, { type ConfigType } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';

dayjs.extend(customParseFormat);

/** Every shape in which a date is shown or sent. Month and day names are English in both languages. */
export const FORMATS = {
  /** 02 Jan 2027 */
  date: 'DD MMM YYYY',
  /** 02-Jan-2027 */
  dashed: 'DD-MMM-YYYY',
  /** 02-Jan-2027 2:05 pm */
  dashedClock: 'DD-MMM-YYYY h:mm a',
  /** 02 Jan 2027 14:05 */
  dateTime: 'DD MMM YYYY HH:mm',
  /** 02 Jan 14:05 */
  dayTime: 'DD MMM HH:mm',
  /** 02/01/2027, as fields show it */
  field: 'DD/MM/YYYY',
  /** Saturday */
  weekday: 'dddd',
  /** Sat */
  shortWeekday: 'ddd',
  /** Sat, 2 Jan 2:05 pm */
  weekdayClock: 'ddd, D MMM h:mm a',
  /** 14:05 */
  time: 'HH:mm',
  /** 2:05 pm */
  clock: 'h:mm a',
  /** 02:05 PM */
  halfDay: 'hh:mm A',
  /** 02 Jan 2027, 2:05 pm */
  dateClock: 'DD MMM YYYY, h:mm a',
  /** 02 */
  dayOfMonth: 'DD',
  /** Jan */
  month: 'MMM',
  /** 2027 */
  year: 'YYYY',
  /** 2027-01-02, as the servers take it */
  day: 'YYYY-MM-DD',
  /** 2027-01-02T14:05, as the phone's own picker takes it */
  picker: 'YYYY-MM-DDTHH:mm',
  /** 2027/01/02, as the outpatient lists take it */
  sent: 'YYYY/MM/DD',
  /** 2027-01-02T14:05:09+03:00 */
  moment: 'YYYY-MM-DDTHH:mm:ssZ',
} as const;

export type DateFormat = keyof typeof FORMATS;

/** A date or ISO 8601 text in a named shape; an absent or unreadable one gives the empty text. */
export function showDate(value: ConfigType, format: DateFormat = 'date'): string {
  if (value == null || value === '') return '';
  const date = dayjs(value);
  return date.isValid() ? date.format(FORMATS[format]) : '';
}

/** Reads a text whose shape is known; gives nothing when the text has another one. */
export function readDate(text: string | null | undefined, shape: string): Date | undefined {
  const date = dayjs(text ?? '', shape, 'en', true);
  return date.isValid() ? date.toDate() : undefined;
}

/** How many days lie between two: of the calendar, as a day in spring may have 23 hours. */
export function daysBetween(from: ConfigType, to: ConfigType): number {
  const [first, last] = [from, to].map((day) => Date.parse(`${showDate(day, 'day')}T00:00Z`));
  return (last! - first!) / 86_400_000;
}

/** Completed years ("34Y"), below one year months ("7M"), below one month days ("12D"). */
export function ageOf(birth: ConfigType, now: ConfigType = new Date()): string {
  const from = dayjs(birth ?? now);
  const to = dayjs(now);
  if (!from.isValid()) return '';
  const years = to.diff(from, 'year');
  if (years >= 1) return `${years}Y`;
  const months = to.diff(from, 'month');
  if (months >= 1) return `${months}M`;
  return `${to.diff(from, 'day')}D`;
}

const UNITS: [limit: number, seconds: number, one: string, many: string][] = [
  [45, 1, 's', 's'],
  [45 * 60, 60, 'm', 'm'],
  [22 * 3600, 3600, 'h', 'h'],
  [26 * 86400, 86400, 'd', 'd'],
  [320 * 86400, 30.44 * 86400, 'mo', 'mo'],
  [Infinity, 365.25 * 86400, 'yr', 'yrs'],
];

/** How far two moments lie apart, in short English words: "5 m"; empty where one is absent or unreadable. */
export function timeBetween(one: ConfigType, other: ConfigType): string {
  const seconds = one && other ? Math.abs(dayjs(other).diff(one, 'second')) : NaN;
  if (Number.isNaN(seconds)) return '';
  const [, unit, singular, plural] = UNITS.find(([limit]) => seconds < limit)!;
  const count = Math.max(1, Math.round(seconds / unit));
  return `${count} ${count === 1 ? singular : plural}`;
}

/** How far a moment lies from now, in short English words: "5 m ago", "in 2 h". */
export function timeFromNow(value: ConfigType, now: ConfigType = new Date()): string {
  const distance = timeBetween(value, now);
  if (!distance) return '';
  return dayjs(value).diff(now, 'second') > 0 ? `in ${distance}` : `${distance} ago`;
}
