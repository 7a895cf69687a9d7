/*
 * Ties each request of the sign-in pages to its path, its body and its reply. The constants are
 * handed to a server method such as `save` or `send`, and the type of the body is checked there.
 */
import { openCall, type ServerReply } from '../../core/server/call';
import type { SignInData } from '../../core/state/signed-in-user';

export interface Mobile {
  countryCode?: string;
  mobile?: string;
}

export interface PrecheckReply extends ServerReply {
  /**
   * True leads to the PIN. Otherwise `allowed` decides between a sign-up and a refusal.
   */
  registered?: boolean;
  personId?: string;
  personName?: string;
  /** The number may sign up, as the first of `persons`. */
  allowed?: boolean;
  /**
   * Only the first entry is read; with an empty list the sign-up goes out without a `personId`.
   */
  persons?: { person_id: string }[];
}

/** Who a mobile number belongs to. */
export const precheck = openCall<
  Mobile & { localeCode: 'en'; app: 'E'; deviceUuid?: string },
  unknown,
  PrecheckReply
>('method_security', '/precheck', { locale: false });

export const signInByPin = openCall<Mobile & { pin: string; deviceUuid?: string }, SignInData>(
  'method_security',
  '/esignin',
  { saves: true, locale: false },
);

/**
 * Shares its path with signInByPin; the two differ in their bodies. A blank user id is sent as
 * null.
 */
export const signInAsHospitalUser = openCall<
  { hisuserid: string | null; password: string; deviceUuid?: string; entityId: string; accType: 'E' },
  SignInData
>('method_security', '/esignin', { saves: true, locale: false });

export const signUp = openCall<
  Mobile & { pin: string; otp: string; deviceUuid?: string; personId?: string },
  SignInData
>('method_security', '/esignup', { saves: true, locale: false });

/** A one-time code for a new PIN. */
export const sendResetCode = openCall<Mobile & { app: 'E' }, unknown>('method_security', '/sendotp', {
  saves: true,
  locale: false,
});

/** The one-time code of the sign-up once more. */
export const sendCodeAgain = openCall<Mobile & { app: 'E'; eventCode: 'EOTP' }, unknown>(
  'method_security',
  '/sendotp',
  { saves: true },
);

/**
 * The one-time code stands in for the old PIN, which the body has no field for.
 */
export const resetPin = openCall<Mobile & { otp: string; pin: string }, unknown>(
  'method_security',
  '/resetpin',
  { saves: 'once' },
);
