import type { Resource } from '../state/resource';
import type { LabelKey } from './labels';
import { digitsOnly, plainDigits, withoutMarks } from './text-filters';

type Facility = Pick<Resource, 'registrationParams' | 'minLengthOfMobileNo'>;

/**
 * The mobile number that a text is, in digits alone: "5501 2345", "+974 5501 2345" and "00974…" are the same, as the
 * dialling code of one's own country is left out. Empty where it is no number.
 */
export function mobileOf(written: string, ownCode: string): string {
  const text = plainDigits(withoutMarks(written)).replace(/[\s().\p{Pd}]/gu, '');
  return /^\+?\d+$/.test(text) ? digitsOnly(text.replace(new RegExp(`^(\\+|00)${ownCode}`), '')) : '';
}

const shortestMobile = ({ registrationParams, minLengthOfMobileNo }: Facility) =>
  registrationParams?.mobile?.minLength || minLengthOfMobileNo;

/** What is wrong with a mobile number: the facility says how long one is at least. */
export const mobileError = (mobile: string, facility: Facility): LabelKey | undefined =>
  mobile && mobile.length < shortestMobile(facility) ? 'Please_enter_valid_mobile_number_msg_reg' : undefined;

/** Whether a key that somebody was sought by is a mobile number. Longer ones may be anything. */
export const isMobile = (key: string, facility: Facility & Pick<Resource, 'default_isd_code'>): boolean =>
  mobileOf(key, facility.default_isd_code).length === shortestMobile(facility);

/** What is wrong with an e-mail address. The servers take only those that end in parts of two or three letters. */
export function emailError(email: string): LabelKey | undefined {
  return !email || /^\w+([.-]\w+)*@\w+([.-]\w+)*\.\w{2,3}$/.test(email)
    ? undefined
    : 'Enter_valid_Email_msg_reg';
}
