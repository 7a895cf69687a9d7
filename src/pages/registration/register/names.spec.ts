import {
  isNeeded,
  isTooLong,
  languageToMend,
  lettersOf,
  recordNames,
  signsBeyond,
  type NameLanguage,
} from './names';

const control = (code: 'fName' | 'lName' | 'fNameR' | 'lNameR') => ({
  code,
  desc: code,
  mandatory: true,
  maxLength: 5,
});
const english: NameLanguage = { locale: 'en', nameControls: [control('fName'), control('lName')] };
const arabic: NameLanguage = { locale: 'ar', nameControls: [control('fNameR'), control('lNameR')] };
const both = [english, arabic];

it.each([
  ['Zoë 2-Ann', 'en', '', 'Zo Ann'],
  ['Zoë ليلى٣', 'ar', '', ' ليلى'],
  ['Zoe ليلى!', undefined, '', 'Zoe ليلى'],
  ['Al-Sulaitix9', 'en', 'Al-Sulaiti', 'Al-Sulaitix'],
])('of "%s" keeps the letters of %s, and what stood there before', (typed, locale, before, kept) => {
  expect(lettersOf(typed, locale, before)).toBe(kept);
});

it('tells the signs that a name has lost, as long as it lacks them', () => {
  const lost = signsBeyond('AlSulaiti', 'Al-Sulaiti');
  expect(lost).toBe('-');
  expect(signsBeyond('AlSulaiti Jr', 'AlSulaiti Jr.', lost)).toBe('-.');
});

it('needs a name in one language, complete in each that was begun', () => {
  const needed = (names: object) =>
    both.flatMap((language) =>
      language.nameControls.filter((row) => isNeeded(row, language, both, names)).map(({ code }) => code),
    );
  expect(needed({})).toEqual(['fName', 'lName', 'fNameR', 'lNameR']);
  expect(needed({ fNameR: 'ليلى' })).toEqual(['fNameR', 'lNameR']);
  expect(needed({ fNameR: 'ليلى', lName: 'Z' })).toEqual(['fName', 'lName', 'fNameR', 'lNameR']);
});

it('leads to the language in which something is wrong', () => {
  expect(languageToMend(english, both, {})).toBe(english);
  expect(languageToMend(english, both, { fNameR: 'ليلى' })).toBe(arabic);
  expect(languageToMend(english, both, { fNameR: 'ليلى', lNameR: 'حداد' })).toBeUndefined();
  expect(languageToMend(arabic, both, { fName: 'Layla', lName: 'Had' })).toBe(english);
  expect(isTooLong('Layl', control('fName'))).toBe(false);
});

it.each([
  [{ fName: 'Zoe', lName: 'Sy', fNameR: 'زوي', sNameR: 'علي', lNameR: 'سي' }, 'Zoe Sy'],
  [{ fName: 'Zoe', sName: 'Ann', fNameR: 'زوي', sNameR: 'آن', tNameR: 'علي', lNameR: 'سي' }, 'زوي آن علي سي'],
  [{ fName: 'Zoe', fNameR: 'زوي' }, 'Zoe'],
  [{ fNameR: 'زوي' }, 'زوي'],
])('files %o as %s', (names, filed) => {
  const { firstName, secondName, thirdName, familyName } = recordNames(names);
  expect([firstName, secondName, thirdName, familyName].filter(Boolean).join(' ')).toBe(filed);
});
