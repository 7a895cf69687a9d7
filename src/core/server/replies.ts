import type { Call, ServerReply } from './call';
import { ServerFailure } from './transport';

/** The record in an answer's text; throws a `ServerFailure` where there is none. */
export function readReply<Reply extends ServerReply>(
  call: Pick<Call<never, unknown>, 'bare'>,
  text: string,
): Reply {
  let read: unknown;
  try {
    read = withoutNulls(JSON.parse(text));
  } catch {
    throw new ServerFailure('no record in the answer', text);
  }
  // A refusal has the usual form also where the data come alone.
  if (call.bare && !isReply(read)) return { status: 'SUCCESS', data: read } as Reply;
  if (read === null || typeof read !== 'object') throw new ServerFailure('no record in the answer', text);
  return read as Reply;
}

const isReply = (read: unknown) =>
  typeof (read as ServerReply | null)?.status === 'string' &&
  ('data' in (read as object) || 'message' in (read as object));

/** Leaves out the empty rows of lists, and takes a null for a field that isn't there: a page would stop at both. */
export function withoutNulls(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter((row) => row !== null).map(withoutNulls);
  if (value === null || typeof value !== 'object') return value;
  const record = value as Record<string, unknown>;
  for (const key of Object.keys(record)) record[key] = withoutNulls(record[key]) ?? undefined;
  return record;
}
