import dayjs from 'dayjs';
import { FORMATS } from './dates';
import type { LabelKey } from './labels';

const OLDEST = 110;

/** An age is a whole number of years, months or days. */
export type AgeUnit = 'Y' | 'M' | 'D';

/** When somebody was born, as it was given: a date, or an age that it is reckoned from. */
export interface Birth {
  dobType: 'D' | 'A';
  /** YYYY-MM-DD */
  dob: string;
  age: string;
  calendar: AgeUnit;
}

const UNITS = { Y: 'year', M: 'month', D: 'day' } as const;

/** What is wrong with a birth date (YYYY-MM-DD), as the label to show below its field. */
export function birthDateError(birth: string | undefined, now = new Date()): LabelKey | undefined {
  if (!birth) return undefined;
  const today = dayjs(now);
  if (today.isSame(birth, 'day')) return 'Today_date_is_not_allowed_msg_reg';
  if (today.isBefore(birth)) return 'Future_date_is_not_allowed_msg_reg';
  // An age of millions counts back to no date at all.
  const isKnown = dayjs(birth).isValid() && today.diff(birth, 'year') <= OLDEST;
  return isKnown ? undefined : 'Age_is_above_the_limit_msg_reg';
}

/** The same for an age as it was typed. */
export function ageError(age: string, unit: AgeUnit, now = new Date()): LabelKey | undefined {
  if (!/^\d+$/.test(age)) return 'Please_enter_number_msg_reg';
  return Number(age) ? birthDateError(birthOf(age, unit, now), now) : 'Zero_not_allowed_msg_reg';
}

/** The birth date (YYYY-MM-DD) that an age counts back to. */
export function birthOf(age: string, unit: AgeUnit, now = new Date()): string {
  return dayjs(now).subtract(Number(age), UNITS[unit]).format(FORMATS.day);
}
