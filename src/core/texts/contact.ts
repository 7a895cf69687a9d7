import type { Resource } from '../state/resource';
import type { LabelKey } from './labels';

type Facility = Pick<Resource, 'registrationParams' | 'minLengthOfMobileNo'>;

const shortestMobile = ({ registrationParams, minLengthOfMobileNo }: Facility) =>
  registrationParams?.mobile?.minLength || minLengthOfMobileNo;

/** What is wrong with a mobile number: the facility says how long one is at least. */
export const mobileError = (mobile: string, facility: Facility): LabelKey | undefined =>
  mobile && mobile.length < shortestMobile(facility) ? 'Please_enter_valid_mobile_number_msg_reg' : undefined;

/** Whether a key that somebody was sought by is a mobile number. Longer ones may be anything. */
export const isMobile = (key: string, facility: Facility): boolean =>
  /^\d+$/.test(key) && key.length === shortestMobile(facility);

/** What is wrong with an e-mail address. The servers take only those that end in parts of two or three letters. */
export function emailError(email: string): LabelKey | undefined {
  return !email || /^\w+([.-]\w+)*@\w+([.-]\w+)*\.\w{2,3}$/.test(email)
    ? undefined
    : 'Enter_valid_Email_msg_reg';
}
