import type { Call, Upload, ServerErrorBody } from './call';
import type { Resource } from '../state/resource';
import type { PathBase } from './settings';
import type { Key } from '../state/types';

/** A call that got no usable answer; `body` is the answer's text, when there was one. */
export class ServerFailure extends Error {
  constructor(
    message: string,
    readonly body?: string,
    /** The HTTP status, when there was an answer. */
    readonly status?: number,
  ) {
    super(message);
  }
}

/** What addresses and headers are made of: the part of `Resource` that knows the servers. */
export type ServerAccess = Record<PathBase, string> &
  Pick<
    Resource,
    | 'api_url'
    | 'appToken'
    | 'entity_token'
    | 'usr_token'
    | 'repositoryAccess'
    | 'multiFacilityJson'
    | 'isMongoRoutes'
    | 'selectedFacility'
    | 'lang'
  >;

/** The address of a repository call: the facility's own repository, or the common one where it has none. */
export function repositoryAddress(
  access: ServerAccess,
  base: string,
  path: string,
  facilityId?: Key,
): string {
  const facility = facilityId ?? access.selectedFacility?.fId;
  const own = facility ? access.multiFacilityJson[facility] : undefined;
  const common = !own || access.isMongoRoutes[base]?.includes(path);
  return (common ? access.repositoryAccess.url : own) + base + path;
}

type AnyCall = Pick<
  Call<never, unknown>,
  'family' | 'base' | 'path' | 'common' | 'appToken' | 'named' | 'user' | 'method' | 'locale' | 'fixed'
>;

export function addressOf(access: ServerAccess, call: AnyCall, body: object = {}): string {
  const base = call.base ? access[call.base] : '';
  const fields = body as Record<string, Key | undefined>;
  const path = call.path.replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(fields[name] ?? ''));
  if (call.family === 'central') return access.api_url + base + path;
  if (call.common) return access.repositoryAccess.url + base + path;
  return repositoryAddress(access, base, path, call.named ? fields['facilityId'] : undefined);
}

export function headersOf(access: ServerAccess, call: AnyCall): Record<string, string> {
  const app = { 'cmApp-Token': call.user || call.appToken ? access.entity_token : access.appToken };
  if (call.family === 'repository')
    return { ...(call.appToken && app), Authorization: `Bearer ${access.repositoryAccess.token}` };
  return call.user ? { ...app, Authorization: `Bearer ${access.usr_token}` } : app;
}

/** Milliseconds after which a server counts as out of reach. */
const LONGEST_WAIT = 60_000;
const LONGEST_UPLOAD = 5 * LONGEST_WAIT;

/** Sends a call's body as JSON; the caller says how the answer is read. Throws a `ServerFailure`. */
export function sendRecord<Read>(
  access: ServerAccess,
  call: AnyCall,
  body: object,
  read: (answer: Response) => Promise<Read>,
): Promise<Read> {
  const whole = { ...localeOf(access, call), ...body, ...call.fixed };
  const request = {
    method: call.method ?? 'POST',
    headers: { ...headersOf(access, call), 'Content-Type': 'application/json' },
    body: call.method === 'GET' ? undefined : JSON.stringify(whole),
  };
  return fetchAnswer(addressOf(access, call, whole), request, read);
}

/** Sends a call's body as a form, with the file in it under a name; gives the answer's text. */
export function sendForm(
  access: ServerAccess,
  call: AnyCall,
  fields: Upload,
  fileName: string,
): Promise<string> {
  const body = new FormData();
  // Some servers read no field that comes after the file.
  const isFile = (value: string | Blob) => Number(value instanceof Blob);
  const parts = Object.entries({ ...fields, ...localeOf(access, call) });
  for (const [name, value] of parts.sort(([, one], [, other]) => isFile(one) - isFile(other))) {
    if (typeof value === 'string') body.append(name, value);
    else body.append(name, value, plainName(fileName));
  }
  const request = { method: 'POST', headers: headersOf(access, call), body };
  return fetchAnswer(addressOf(access, call), request, (answer) => answer.text(), LONGEST_UPLOAD);
}

/** The user's language, as most calls carry it. */
export const localeOf = ({ lang }: ServerAccess, call: AnyCall): { locale?: string } =>
  call.locale && lang ? { locale: lang } : {};

/** An answer and what stands in it, in time: the phone's own HTTP client waits forever, and cannot be told to stop. */
async function fetchAnswer<Read>(
  address: string,
  request: RequestInit,
  read: (answer: Response) => Promise<Read>,
  longest = LONGEST_WAIT,
): Promise<Read> {
  let timer: ReturnType<typeof setTimeout>;
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new ServerFailure('no answer in time')), longest);
  });
  const answered = fetch(address, request).then(async (answer) => {
    if (answer.ok) return read(answer);
    throw new ServerFailure(`status ${answer.status}`, await answer.text(), answer.status);
  });
  try {
    return await Promise.race([answered, tooLate]);
  } catch (failure) {
    throw failure instanceof ServerFailure ? failure : new ServerFailure(String(failure));
  } finally {
    clearTimeout(timer!);
  }
}

/** The phone's HTTP client writes a file's name byte by byte, so that other letters could break the form. */
function plainName(name: string): string {
  return name.replace(/[^ -~]|["\\]/g, '_');
}

function errorOf(failure: unknown): ServerErrorBody['error'] | undefined {
  if (!(failure instanceof ServerFailure) || !failure.body) return undefined;
  try {
    return (JSON.parse(failure.body) as ServerErrorBody | null)?.error;
  } catch {
    return undefined;
  }
}

/** The server's own words about a failure, when it sent some. */
export function messageOf(failure: unknown): string | undefined {
  const message = errorOf(failure)?.message;
  return typeof message === 'string' && message ? message : undefined;
}

/** How many times in all the same request may be sent again. */
export function retriesAllowed(failure: unknown): number {
  const error = errorOf(failure);
  return error?.retryable === true && typeof error.retryCount === 'number' ? error.retryCount : 0;
}
