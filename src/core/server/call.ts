import type { PathBase } from './settings';

/** The reply of every answered call of both server families. */
export interface ServerReply<Data = unknown> {
  status: string;
  data?: Data;
  message?: string;
}

/** The body of a failed answer. */
export interface ServerErrorBody {
  error?: { message?: string; retryable?: boolean; retryCount?: number };
}

/** The body of a call that carries a file. */
export type Form = Record<string, string | Blob>;

interface CallShape {
  /** The area of the server; left out for the few routes that stand right below the central address. */
  base?: PathBase;
  path: string;
  method?: 'POST' | 'GET';
  /** Whether the user's language goes along as `locale`. */
  locale: boolean;
  /** Fields that every request carries: one path may serve several calls, such as "/getMasters". */
  fixed?: Record<string, unknown>;
  /** The answer is the data alone, without the `status` around it. */
  bare?: boolean;
  /** Must not happen twice: the server takes it only with a `saveId`, which `save` adds. */
  saves?: boolean;
}

/**
 * One call of a server: where it goes, what it takes (`Body`) and what it answers (`Data`, or a whole
 * `Reply` where more than the usual three fields count). A subject lists its calls in one file, from which
 * both the app and the practice hospital take them.
 */
export interface Call<Body, Data, Reply extends ServerReply<Data> = ServerReply<Data>> extends CallShape {
  family: 'central' | 'repository';
  /** Central calls made for a signed-in user carry their token. */
  user?: boolean;
  /** Repository calls that look across hospitals go to the common repository, whatever the facility. */
  common?: boolean;
  /** Repository calls that ask the facility in their body, which need not be the selected one. */
  named?: boolean;
  /** Never set: carries the types of the body and the reply. */
  types?: (body: Body) => [Data, Reply];
}

type Options = Partial<Pick<CallShape, 'method' | 'locale' | 'fixed' | 'bare' | 'saves'>>;

/** A call of the central API for the signed-in user. It carries `locale` unless told otherwise. */
export function centralCall<Body, Data, Reply extends ServerReply<Data> = ServerReply<Data>>(
  base: PathBase | undefined,
  path: string,
  options: Options = {},
): Call<Body, Data, Reply> {
  return { family: 'central', base, path, locale: true, user: true, ...options };
}

/** A call of the central API that needs nobody signed in. */
export function openCall<Body, Data, Reply extends ServerReply<Data> = ServerReply<Data>>(
  base: PathBase,
  path: string,
  options: Options = {},
): Call<Body, Data, Reply> {
  return { family: 'central', base, path, locale: true, user: false, ...options };
}

/** A call of the facility's repository. It carries `locale` unless told otherwise. */
export function repositoryCall<Body, Data, Reply extends ServerReply<Data> = ServerReply<Data>>(
  base: PathBase,
  path: string,
  options: Options & { common?: boolean; named?: boolean } = {},
): Call<Body, Data, Reply> {
  return { family: 'repository', base, path, locale: true, ...options };
}
