import type { Call, ServerErrorBody } from './call';
import type { Resource } from '../state/resource';
import type { PathBase } from './settings';
import type { Key } from '../state/types';

/** A call that got no usable answer; `body` is the answer's text, when there was one. */
export class ServerFailure extends Error {
  constructor(
    message: string,
    readonly body?: string,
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

type AnyCall = Pick<Call<never, unknown>, 'family' | 'base' | 'path' | 'common' | 'named' | 'user'>;

export function addressOf(access: ServerAccess, call: AnyCall, body: object = {}): string {
  const base = call.base ? access[call.base] : '';
  if (call.family === 'central') return access.api_url + base + call.path;
  if (call.common) return access.repositoryAccess.url + base + call.path;
  const { facilityId } = body as { facilityId?: Key };
  return repositoryAddress(access, base, call.path, call.named ? facilityId : undefined);
}

export function headersOf(access: ServerAccess, call: AnyCall): Record<string, string> {
  if (call.family === 'repository') return { Authorization: `Bearer ${access.repositoryAccess.token}` };
  const app = { 'cmApp-Token': call.user ? access.entity_token : access.appToken };
  return call.user ? { ...app, Authorization: `Bearer ${access.usr_token}` } : app;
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
