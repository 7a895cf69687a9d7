import type { Resource } from '../../../core/state/resource';
import type { NameControl as FacilityControl } from '../../../core/state/types';

/** The parts of a name; those that end in R belong to the second language. */
export type NamePart = 'fName' | 'sName' | 'tName' | 'lName' | 'fNameR' | 'sNameR' | 'tNameR' | 'lNameR';
export type Names = Partial<Record<NamePart, string>>;

export interface NameControl extends FacilityControl {
  code: NamePart;
}

/** A language in which names are written, with its fields. */
export interface NameLanguage {
  locale?: string;
  nameControls: NameControl[];
}

/** The languages of the facility; one that says nothing gets a first and a last name. */
export function nameLanguages(facility: Pick<Resource, 'registrationParams' | 'label'>): NameLanguage[] {
  const languages = facility.registrationParams?.patientName?.langArray as NameLanguage[] | undefined;
  if (languages?.some(({ nameControls }) => nameControls?.length)) return languages;
  return [
    {
      nameControls: [
        { code: 'fName', desc: facility.label('first_name_srh'), mandatory: true },
        { code: 'lName', desc: facility.label('last_name_srh'), mandatory: true },
      ],
    },
  ];
}

const LATIN = 'A-Za-z?';
const ARABIC = '\u0621-\u0652\u0670-\u06d3';

/** Keeps the letters of a language, and whatever else stood in the name before. */
export function lettersOf(typed: string, locale?: string, before = ''): string {
  const letters = locale === 'ar' ? ARABIC : locale ? LATIN : LATIN + ARABIC;
  const fits = new RegExp(`[${letters} ]`);
  return [...typed].filter((letter) => fits.test(letter) || before.includes(letter)).join('');
}

/** The signs of a typed name that are not kept, after those that were not before. */
export const signsBeyond = (kept: string, typed: string, before = ''): string =>
  [...new Set(before + typed)].filter((sign) => sign.trim() && !kept.includes(sign)).join('');

/** The language whose letters a name is written in, else the first. */
export function languageOf(name: string, languages: readonly NameLanguage[]): NameLanguage | undefined {
  const hasLetters = ({ locale }: NameLanguage) => /\S/.test(lettersOf(name, locale));
  return languages.find(hasLetters) ?? languages[0];
}

/** Whether something of the name is written in a language. */
export const isBegun = ({ nameControls }: NameLanguage, names: Names): boolean =>
  nameControls.some(({ code }) => !!names[code]?.trim());

/** A name in one language is enough; one that was begun must be complete. */
export function isNeeded(
  control: NameControl,
  language: NameLanguage,
  languages: readonly NameLanguage[],
  names: Names,
): boolean {
  const isNamed = languages.some((each) => isBegun(each, names));
  return !!control.mandatory && (isBegun(language, names) || !isNamed);
}

/** The record takes only names that are shorter than their field. */
export const isTooLong = (name: string | undefined, { maxLength }: NameControl): boolean =>
  !!maxLength && !!name && name.length >= maxLength;

/** The language in which something is still to be mended; the shown one comes first. */
export function languageToMend(
  shown: NameLanguage,
  languages: readonly NameLanguage[],
  names: Names,
): NameLanguage | undefined {
  return [shown, ...languages].find((language) =>
    language.nameControls.some((control) => {
      const name = names[control.code];
      return isTooLong(name, control) || (!name?.trim() && isNeeded(control, language, languages, names));
    }),
  );
}

/** What the record gets: the first language where it has both names, else the second where that has them. */
export function recordNames(names: Names) {
  const written = (part: NamePart) => names[part]?.trim();
  const isWhole = {
    first: written('fName') && written('lName'),
    second: written('fNameR') && written('lNameR'),
  };
  const useSecond = !isWhole.first && (isWhole.second || !(written('fName') || written('lName')));
  // All parts come from one language: a name never mixes two alphabets.
  const [first, second, third, family] = useSecond
    ? (['fNameR', 'sNameR', 'tNameR', 'lNameR'] as const)
    : (['fName', 'sName', 'tName', 'lName'] as const);
  return {
    firstName: written(first),
    familyName: written(family),
    secondName: written(second),
    thirdName: written(third),
  };
}
