import dayjs from 'dayjs';
import type { LabelKey } from './labels';

const OLDEST = 110;

/** What is wrong with a birth date (YYYY-MM-DD), as the label to show below its field. */
export function birthDateError(birth: string | undefined, now = new Date()): LabelKey | undefined {
  if (!birth) return undefined;
  const today = dayjs(now);
  if (today.isSame(birth, 'day')) return 'Today_date_is_not_allowed_msg_reg';
  if (today.isBefore(birth)) return 'Future_date_is_not_allowed_msg_reg';
  return today.diff(birth, 'year') > OLDEST ? 'Age_is_above_the_limit_msg_reg' : undefined;
}
