import ar from '../../assets/locale/ar.json';
import en from '../../assets/locale/en.json';
import { labelText, localName, restoreLanguage, takeLabelSets } from './labels';
import type { LabelSet } from '../state/types';
import { store } from '../../platform/store';

it('has each text in both languages', () => {
  expect(Object.keys(ar).sort()).toEqual(Object.keys(en).sort());
});

const set = (localeId: string, version = 1, isDefault = false): LabelSet => ({
  localeId,
  version,
  default: isDefault,
  labels: { hello: `${localeId} ${version}` },
});

type State = Parameters<typeof restoreLanguage>[0];
const newState = (): State => ({
  langArr: [],
  builtInLabels: { en: { hello: 'own', extra: 'own' }, ar: {} },
});

const shown = ({ lang, dir, langArr, ...state }: State) => [
  lang,
  dir,
  labelText({ lang, dir, langArr, ...state }, 'hello'),
  langArr.map(({ localeId, version }) => `${localeId} ${version}`),
];

beforeEach(async () => {
  await store.remove('selectLang');
  await store.remove('available_languages');
});

it("takes the server's default language at the first time, and finds it again at the next start", async () => {
  const state = newState();
  await takeLabelSets(state, { localesList: [set('en'), set('ar', 1, true)], applicableLocales: [] }, true);
  expect(shown(state)).toEqual(['ar', 'rtl', 'ar 1', ['en 1', 'ar 1']]);

  const next = newState();
  expect(await restoreLanguage(next)).toEqual([
    { localeId: 'en', version: 1 },
    { localeId: 'ar', version: 1 },
  ]);
  expect(shown(next)).toEqual(shown(state));
});

it('later takes newer and added sets, drops those no longer offered, and keeps the language', async () => {
  const state = {
    ...newState(),
    lang: 'ar',
    langArr: [set('en'), set('fr'), set('ar')],
    labels: set('ar').labels,
  };
  const reply = { localesList: [set('ar', 2), set('hi')], applicableLocales: ['en', 'ar', 'hi'] };
  await takeLabelSets(state, reply, false);
  expect(shown(state)).toEqual(['ar', undefined, 'ar 2', ['en 1', 'ar 2', 'hi 1']]);
  expect(labelText(state, 'extra')).toBe('own');
});

it('keeps the chosen language when the stored sets cannot be read, and asks for all of them', async () => {
  await store.set('selectLang', 'ar');
  await store.set('available_languages', '[{');
  const state = newState();
  expect(await restoreLanguage(state)).toEqual([]);
  await takeLabelSets(state, { localesList: [set('en', 1, true), set('ar')], applicableLocales: [] }, true);
  expect(shown(state)).toEqual(['ar', 'rtl', 'ar 1', ['en 1', 'ar 1']]);
});

it.each([
  ['the current language', 'ar', 'قلب'],
  ['a language without an entry', 'fr', 'Heart'],
])('a name with translations shows in %s', (_, lang, shown) => {
  const names = [
    { locale: 'en', name: 'Heart' },
    { locale: 'ar', name: 'قلب' },
  ];
  expect(localName('Heart', names, lang)).toBe(shown);
  expect(localName('Heart', JSON.stringify(names), lang)).toBe(shown);
});

it.each([undefined, '', 'null', '[{'])('a name shows as it is when its translations are %j', (names) => {
  expect(localName('Heart', names, 'ar')).toBe('Heart');
});
