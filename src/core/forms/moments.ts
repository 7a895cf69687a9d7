import { showDate } from '../texts/dates';
import { GIVES, isCoded } from './answers';
import type { Section } from './form-record';

const DAY = 86_400_000;

/** A section's answer as the phone's picker takes it. */
export function pickedOf({ type, selected }: Section): string {
  const shape = ({ day: 'day', moment: 'picker', time: 'time' } as const)[GIVES[type] as 'day'];
  return showDate(selected as string | undefined, shape);
}

/** What was picked, as forms keep it: a day is its noon, so that it stays that day everywhere. */
export function momentOf({ type }: Section, picked: string, now = new Date()): string {
  const day = GIVES[type] === 'time' ? `${showDate(now, 'day')}T${picked}` : picked;
  return new Date(GIVES[type] === 'day' ? `${picked}T12:00` : day).toISOString();
}

/** Whether a section takes no moment of a day ago or more, and this is one. */
export function isTooLate(section: Section, moment: string, now = new Date()): boolean {
  const { restrictPastDateEntry: rule } = isCoded(section) ? (section.domainControls ?? {}) : section;
  if (isCoded(section) ? !rule : rule !== 'Y') return false;
  if (GIVES[section.type] === 'day') return showDate(moment, 'day') < showDate(now, 'day');
  return now.valueOf() - Date.parse(moment) >= DAY;
}
