import type { Resource } from '../state/resource';
import type { LabelKey } from './labels';

/** What is wrong with a mobile number: the facility says how long one is at least. */
export function mobileError(
  mobile: string,
  { registrationParams, minLengthOfMobileNo }: Pick<Resource, 'registrationParams' | 'minLengthOfMobileNo'>,
): LabelKey | undefined {
  const shortest = registrationParams?.mobile?.minLength || minLengthOfMobileNo;
  return mobile && mobile.length < shortest ? 'Please_enter_valid_mobile_number_msg_reg' : undefined;
}

/** What is wrong with an e-mail address. The servers take only those that end in parts of two or three letters. */
export function emailError(email: string): LabelKey | undefined {
  return !email || /^\w+([.-]\w+)*@\w+([.-]\w+)*\.\w{2,3}$/.test(email)
    ? undefined
    : 'Enter_valid_Email_msg_reg';
}
