import type { Call, ServerReply } from './call';
import { ServerFailure } from './transport';

type Reading = Pick<Call<never, unknown>, 'bare' | 'unjudged' | 'list'>;

/** The record in an answer's text; throws a `ServerFailure` where there is none. */
export function readReply<Reply extends ServerReply>(call: Reading, text: string): Reply {
  return (call.unjudged === 'unread' ? { status: 'SUCCESS' } : replyIn(call, text)) as Reply;
}

function replyIn({ bare, unjudged, list }: Reading, text: string): ServerReply {
  let read: unknown;
  try {
    read = withoutNulls(JSON.parse(text));
  } catch {
    throw new ServerFailure('no record in the answer', text);
  }
  // A refusal has the usual form also where the data come alone.
  if (bare && !isReply(read)) return { status: 'SUCCESS', data: read };
  if (read === null || typeof read !== 'object') {
    if (unjudged) return { status: 'SUCCESS', data: read };
    throw new ServerFailure('no record in the answer', text);
  }
  const reply = read as ServerReply;
  if (unjudged) reply.status ??= 'SUCCESS';
  if (!list || !reply.status) return reply;
  const data = reply.status === 'SUCCESS' ? reply.data : undefined;
  if (list === true) return { ...reply, status: 'SUCCESS', data: listOf(data) };
  const record = data as Record<string, unknown> | undefined;
  return { ...reply, status: 'SUCCESS', data: { ...record, [list]: listOf(record?.[list]) } };
}

/** Anything else beside them means that the answer is the record itself. */
const REPLY = ['status', 'message', 'data'];

const isReply = (read: unknown) =>
  typeof (read as ServerReply | null)?.status === 'string' &&
  Object.entries(read as object).every(([field, value]) => value === undefined || REPLY.includes(field));

/** Whether an answer that need not be judged counts: it refuses nothing, or brings something all the same. */
export const isWorthTaking = ({ status, ...rest }: Partial<ServerReply>): boolean =>
  !status ||
  status === 'SUCCESS' ||
  Object.values({ ...rest, message: undefined }).some((value) =>
    Array.isArray(value) ? value.length > 0 : value != null,
  );

/** Servers leave an empty list out, or send an empty text or record in its place. */
function listOf(value: unknown): unknown[] {
  if (Array.isArray(value)) return value;
  if (!value || (typeof value === 'object' && !Object.keys(value).length)) return [];
  throw new ServerFailure('no list in the answer');
}

/**
 * Leaves out the empty rows of lists, and takes a null for a field that isn't there: a page would stop at both. Lists
 * of plain values keep their places.
 */
export function withoutNulls(value: unknown): unknown {
  if (Array.isArray(value)) {
    const rows = value.filter((row) => row !== null);
    const isPlain = rows.length > 0 && rows.every((row) => typeof row !== 'object');
    return (isPlain ? value : rows).map((row) => withoutNulls(row) ?? undefined);
  }
  if (value === null || typeof value !== 'object') return value;
  const record = value as Record<string, unknown>;
  for (const key of Object.keys(record)) record[key] = withoutNulls(record[key]) ?? undefined;
  return record;
}

/** A record of the server's that goes back whole, also with its empty fields. */
export function withNulls<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(withNulls) as Value;
  if (value === null || typeof value !== 'object') return value ?? (null as Value);
  const fields = Object.entries(value).map(([key, field]) => [key, withNulls(field as unknown)]);
  return Object.fromEntries(fields) as Value;
}
