import {
  getCountries,
  getCountryCallingCode,
  isValidPhoneNumber,
  type CountryCode,
} from 'libphonenumber-js/max';
import metadata from 'libphonenumber-js/max/metadata';
import { mobileOf } from '../../core/texts/contact';

export interface Country {
  name: string;
  iso: string;
  dialCode: string;
  /** 0 for the main country of a dialling code, then upwards. */
  priority: number;
}

/** The digits of a typed number without the dialling code that stands beside its field, or the one leading "0". */
export function withoutPrefix(typed: string, dialCode: string, region: string): string {
  const mobile = mobileOf(typed, dialCode).replace(/^0/, '');
  const rest = mobile.slice(dialCode.length);
  return mobile.startsWith(dialCode) && isValidNumber(rest, region) ? rest : mobile;
}

/** Whether a number, with or without its dialling code, can exist in a region ("QA"). */
export function isValidNumber(text: string, region: string): boolean {
  return isValidPhoneNumber(text, region as CountryCode);
}

/** Whether a number can exist, and no longer one begins with it: in some countries they have 8 to 13 digits. */
export const isWholeNumber = (text: string, region: string): boolean =>
  isValidNumber(text, region) && ![...'0123456789'].some((digit) => isValidNumber(text + digit, region));

/** Every country with a dialling code: by priority, then by its name in the given language. */
export function countriesIn(lang: string): Country[] {
  const names = new Intl.DisplayNames(lang, { type: 'region' });
  return getCountries()
    .map((iso) => {
      const dialCode = getCountryCallingCode(iso);
      const priority = metadata.country_calling_codes[dialCode]!.indexOf(iso);
      return { name: names.of(iso) ?? iso, iso, dialCode, priority };
    })
    .sort((a, b) => a.priority - b.priority || a.name.localeCompare(b.name, lang));
}
