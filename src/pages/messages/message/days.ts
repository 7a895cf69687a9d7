import type { TeamMessage } from '../../../core/records/team-messages';
import { showDate } from '../../../core/texts/dates';
import { groupData } from '../../../core/texts/group';

/** The messages of each day, days and messages in the order in which they came. */
export const byDay = (messages: readonly TeamMessage[]): TeamMessage[][] =>
  groupData(messages, ({ dateTime }) => showDate(dateTime, 'day'));
