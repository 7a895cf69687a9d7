import dayjs from 'dayjs';
import { centralCall } from '../server/call';
import { sameKey } from '../server/same-key';
import type { Key } from '../state/types';
import { showDate } from '../texts/dates';

/** A picture that was uploaded, by its paths on the server. */
export interface MessageImage {
  thumbPath: string;
  filePath: string;
}

/** Somebody whom a message is meant for; `thumb` once they have marked it as seen. */
export interface TaggedColleague {
  id: Key;
  name: string;
  thumb?: boolean;
}

export interface TaggedPatient {
  id: Key;
  name: string;
}

/** A message as it is written. */
export interface NewMessage {
  type: string;
  message: string;
  priority: boolean | 'true' | 'false';
  /** Who wrote it, with their photo, and when: an ISO text or milliseconds. */
  name?: string;
  url?: string;
  dateTime: string | number;
  users?: TaggedColleague[];
  taggedPatients?: TaggedPatient[];
  /** What it answers. */
  replyTo?: { key: string; name?: string; message: string };
  images?: MessageImage[];
  /** The step of a task to which a note belongs. */
  taskDetail?: { taskDetailAcsnNo: Key; taskId: Key };
}

/** A message of a team, or a note of a task, as the server keeps it. */
export interface TeamMessage extends NewMessage {
  key: string;
  /** Who wrote it. */
  personId?: Key;
}

/** The newest messages by channel, oldest first: the notes of the task that `fbChannel` names, else of all the user's teams. */
export const getTeamMessages = centralCall<{ fbChannel?: Key }, Record<string, TeamMessage[]>>(
  undefined,
  'api/user/getTeamMessages',
);

/** Sends a message to a team or task. */
export const sendMessage = centralCall<{ fbChannel: Key; message: NewMessage }, TeamMessage>(
  undefined,
  'api/events/updateFbMessage',
  { saves: 'once' },
);

/** Marks a message as seen by the user. */
export const markAsSeen = centralCall<{ fbChannel: Key; message: NewMessage; key: string }, TeamMessage>(
  undefined,
  'api/events/updateFbMessage',
  { saves: true, unjudged: true },
);

/**
 * Up to when a reader of these messages has read what others write. Their own don't count: something may have come
 * before those that is not here yet.
 */
export function readUpTo(messages: readonly TeamMessage[], reader: Key | undefined): string {
  const times = messages
    .filter(({ personId }) => !sameKey(personId, reader))
    .map(({ dateTime }) => dayjs(dateTime).valueOf() || 0);
  // Where nobody else has written, whatever comes is new.
  return showDate(Math.max(0, ...times), 'moment');
}

/** How many messages others have written since the user last read them; without a time, since midnight. */
export function countUnread(
  messages: readonly TeamMessage[] = [],
  reader: Key | undefined,
  readAt?: string,
  now = new Date(),
): number {
  const isNew = ({ dateTime }: TeamMessage) =>
    // The time is kept to the second.
    readAt ? dayjs(dateTime).isAfter(readAt, 'second') : !dayjs(dateTime).isBefore(now, 'day');
  return messages.filter((message) => !sameKey(message.personId, reader) && isNew(message)).length;
}
