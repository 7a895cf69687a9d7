import type { Coded } from '../src/core/records/patient';
import {
  findPincode,
  getIdentifierTypes,
  getRelations,
  getTitles,
  listCities,
  listCountries,
  type City,
  type IdentifierType,
  type Title,
} from '../src/pages/registration/registration-calls';
import type { Answers } from './answers';
import { inLanguage, type Name } from './clinics';

/** Rows of a code list, named in both languages. */
type Named<Row extends Coded> = (Omit<Row, 'desc'> & { name: Name })[];

export const TITLES: Named<Title> = [
  { code: 'MR', name: { en: 'Mr', ar: 'السيد' }, linkedGender: 'M' },
  { code: 'MRS', name: { en: 'Mrs', ar: 'السيدة' }, linkedGender: 'F' },
  { code: 'MISS', name: { en: 'Miss', ar: 'الآنسة' }, linkedGender: 'F' },
  { code: 'BOY', name: { en: 'Master', ar: 'الطفل' }, linkedGender: 'M' },
  { code: 'DR', name: { en: 'Doctor', ar: 'الدكتور' }, linkedGender: 'B' },
];

const IDENTIFIERS: Named<IdentifierType> = [
  {
    code: 'NATID',
    name: { en: 'National ID', ar: 'البطاقة الشخصية' },
    controls: { minLength: 11, maxLength: 11 },
  },
  {
    code: 'AK',
    name: { en: 'Residence card', ar: 'بطاقة الإقامة' },
    controls: { minLength: 11, maxLength: 11 },
  },
  { code: 'PP', name: { en: 'Passport', ar: 'جواز السفر' }, controls: { minLength: 6, maxLength: 9 } },
];

const RELATIONS: Named<Coded> = [
  { code: 'MOTHER', name: { en: 'Mother', ar: 'الأم' } },
  { code: 'FATHER', name: { en: 'Father', ar: 'الأب' } },
  { code: 'WIFE', name: { en: 'Wife', ar: 'الزوجة' } },
  { code: 'HUSBAND', name: { en: 'Husband', ar: 'الزوج' } },
  { code: 'CHILD', name: { en: 'Son or daughter', ar: 'الابن أو الابنة' } },
  { code: 'SIBLING', name: { en: 'Brother or sister', ar: 'الأخ أو الأخت' } },
  { code: 'FRIEND', name: { en: 'Friend', ar: 'صديق' } },
];

const COUNTRIES =
  'AE AU BD BH CA CN DE EG ES FR GB ID IN IQ IR IT JO JP KE KW LB LK MA MY NG NP OM PH PK PS QA SA SD SY TN TR US YE ZA'.split(
    ' ',
  );

interface Place {
  code: string;
  name: Name;
  state: { code: string; name: Name };
  /** The towns of each pincode. */
  pincodes: Record<string, Name[]>;
}

export const PLACES: Place[] = [
  {
    code: 'DOH',
    name: { en: 'Doha', ar: 'الدوحة' },
    state: { code: 'DA', name: { en: 'Ad Dawhah', ar: 'الدوحة' } },
    pincodes: {
      122101: [{ en: 'Al Sadd', ar: 'السد' }],
      122102: [
        { en: 'West Bay', ar: 'الخليج الغربي' },
        { en: 'Al Dafna', ar: 'الدفنة' },
        { en: 'Onaiza', ar: 'عنيزة' },
      ],
    },
  },
  {
    code: 'RAY',
    name: { en: 'Al Rayyan', ar: 'الريان' },
    state: { code: 'RA', name: { en: 'Ar Rayyan', ar: 'الريان' } },
    pincodes: {
      122201: [{ en: 'Muaither', ar: 'معيذر' }],
      122202: [
        { en: 'Al Waab', ar: 'الوعب' },
        { en: 'Al Aziziya', ar: 'العزيزية' },
      ],
    },
  },
  {
    code: 'WAK',
    name: { en: 'Al Wakrah', ar: 'الوكرة' },
    state: { code: 'WA', name: { en: 'Al Wakrah', ar: 'الوكرة' } },
    pincodes: { 122301: [{ en: 'Al Wukair', ar: 'الوكير' }] },
  },
  {
    code: 'MES',
    name: { en: 'Mesaieed', ar: 'مسيعيد' },
    state: { code: 'WA', name: { en: 'Al Wakrah', ar: 'الوكرة' } },
    pincodes: {},
  },
  {
    code: 'KHO',
    name: { en: 'Al Khor', ar: 'الخور' },
    state: { code: 'KH', name: { en: 'Al Khor', ar: 'الخور' } },
    pincodes: { 122401: [{ en: 'Al Thakhira', ar: 'الذخيرة' }] },
  },
];

/** A pincode that letters are no longer sent to. */
const RETIRED = '122999';

/** The id of a town's pincode, which a record holds in its place. */
const pinCodeId = (pincode: string, town: number) => `PIN${pincode}${town + 1}`;

/** The codes that a record may hold; a town's pincode goes by its id. */
const CODES: Record<string, (code: string) => boolean> = {
  prefix: (code) => TITLES.some((row) => row.code === code),
  altIdType: (code) => IDENTIFIERS.some((row) => row.code === code),
  nationality: (code) => COUNTRIES.includes(code),
  city: (code) => PLACES.some((place) => place.code === code),
  state: (code) => PLACES.some(({ state }) => state.code === code),
  town: (code) => /^T\d{7}$/.test(code),
  pinCodeId: (code) => /^(PIN\d{7}|\d{6})$/.test(code),
};

/** Whether an entry is a code of its list, where it has one. */
export const isCode = (key: string, value: unknown): boolean => CODES[key]?.(String(value)) ?? true;

const cityOf = ({ code, name, state }: Place, locale?: string): City => ({
  cityCode: code,
  cityDesc: inLanguage(name, locale),
  stateCode: state.code,
  stateDesc: inLanguage(state.name, locale),
});

/** What the form for patients lets staff choose from. */
export function registrationMasters(answers: Answers): void {
  for (const [call, rows] of [
    [getTitles, TITLES],
    [getIdentifierTypes, IDENTIFIERS],
    [getRelations, RELATIONS],
  ] as const) {
    answers.on(call, [], ({ locale }) => ({
      codes: rows.map(({ name, ...row }) => ({ ...row, desc: inLanguage(name, locale) })),
    }));
  }

  answers.on(listCountries, [], ({ locale = 'en' }) => {
    const names = new Intl.DisplayNames(locale, { type: 'region' });
    return COUNTRIES.map((countryCode) => ({ countryCode, countryDesc: names.of(countryCode)! })).sort(
      (one, other) => one.countryDesc.localeCompare(other.countryDesc, locale),
    );
  });

  answers.on(listCities, [], ({ locale }) => PLACES.map((place) => cityOf(place, locale)));

  answers.on(findPincode, ['pincode'], ({ pincode, locale }) => {
    if (pincode === RETIRED) return [cityOf(PLACES[0]!, locale)];
    return PLACES.flatMap((place) =>
      (place.pincodes[pincode] ?? []).map((town, at) => ({
        ...cityOf(place, locale),
        townCode: `T${pincode}${at + 1}`,
        townDesc: inLanguage(town, locale),
        pinCodeId: pinCodeId(pincode, at),
        isValidPincode: true,
      })),
    );
  });
}
