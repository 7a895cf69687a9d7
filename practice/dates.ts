import dayjs from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import { Failure } from './answers';

dayjs.extend(customParseFormat);

/** How days are kept here, and how the day lists are asked for them. */
export const DAY = 'YYYY-MM-DD';
const SENT_DAY = 'YYYY/MM/DD';

export const today = (): string => dayjs().format(DAY);

/** The local time to the second. */
export const now = (): string => dayjs().format(`${DAY}THH:mm:ss`);

/** Refuses a date or time that does not come in its shape. */
export function check(text: string | undefined, shape: string): void {
  if (!dayjs(text ?? '', shape, true).isValid()) throw new Failure(`"${text}" is not ${shape}.`, 400);
}

/** A day out of a request for a day list, as it is kept. */
export function readDay(text: string): string {
  check(text, SENT_DAY);
  return text.replaceAll('/', '-');
}
