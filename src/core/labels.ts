import type en from '../assets/locale/en.json';
import { store } from '../platform/store';
import type { Resource } from './resource';
import type { LabelSet, LocalNameList } from './types';

/** The name of a text; each has its English and Arabic in assets/locale. */
export type LabelKey = keyof typeof en;

export type Texts = Record<string, string>;

type Languages = Pick<Resource, 'lang' | 'dir' | 'labels' | 'langArr' | 'builtInLabels'>;

/** The text of a label: from the server's set, else from the app's own file, else in English. */
export function labelText(state: Languages, key: string, lang = state.lang): string {
  const fromServer = lang === state.lang ? state.labels : setOf(state.langArr, lang)?.labels;
  return (
    fromServer?.[key] ?? state.builtInLabels[lang ?? 'en']?.[key] ?? state.builtInLabels['en']?.[key] ?? key
  );
}

export function setOf(sets: LabelSet[], lang: string | undefined): LabelSet | undefined {
  return sets.find((set) => set.localeId === lang);
}

/** Makes a language the current one: its label set, its direction, and the app's own texts for it. */
export function useLanguage(state: Languages, lang: string | undefined): void {
  if (lang) state.lang = lang;
  state.dir = state.lang === 'ar' ? 'rtl' : 'ltr';
  state.labels = setOf(state.langArr, state.lang)?.labels ?? state.labels;
  document.documentElement.lang = state.lang ?? 'en';
  document.documentElement.dir = state.dir;
  if (state.lang === 'ar') void loadBuiltIn(state, 'ar');
}

/** Fetches the app's own texts of a language, once. */
export async function loadBuiltIn(state: Pick<Languages, 'builtInLabels'>, lang: 'en' | 'ar'): Promise<void> {
  if (state.builtInLabels[lang]) return;
  const answer = await fetch(`assets/locale/${lang}.json`);
  if (answer.ok) state.builtInLabels[lang] = (await answer.json()) as Texts;
}

/** The name for a language out of a name list (or its JSON text), else the plain name. */
export function localName(
  plain: string | null | undefined,
  names: LocalNameList | string | null | undefined,
  lang: string | undefined,
): string {
  if (!plain || !names) return plain ?? '';
  let list: unknown = names;
  if (typeof names === 'string') {
    try {
      list = JSON.parse(names);
    } catch {
      return plain;
    }
  }
  const match = Array.isArray(list)
    ? (list as LocalNameList).find((entry) => entry?.locale === lang)
    : undefined;
  return match ? (match.name ?? '') : plain;
}

/** Restores the language and the label sets that the phone keeps; gives the id and version of each set. */
export async function restoreLanguage(state: Languages): Promise<Pick<LabelSet, 'localeId' | 'version'>[]> {
  const [lang, sets] = await Promise.all([
    store.get('selectLang'),
    store.getJson<LabelSet[]>('available_languages'),
  ]);
  if (Array.isArray(sets)) state.langArr = sets;
  useLanguage(state, lang);
  return state.langArr.map(({ localeId, version }) => ({ localeId, version }));
}

/** Takes the label sets that the server sent: all of them at the first time, later the newer and still offered ones. */
export async function takeLabelSets(
  state: Languages,
  { localesList, applicableLocales }: { localesList: LabelSet[]; applicableLocales: string[] },
  first: boolean,
): Promise<void> {
  const sent = Array.isArray(localesList) ? localesList : [];
  if (first) {
    state.langArr = sent;
    useLanguage(state, sent.filter((set) => set.default).at(-1)?.localeId);
    if (state.lang) await store.set('selectLang', state.lang);
  } else {
    const known = state.langArr.map((set) => setOf(sent, set.localeId) ?? set);
    const added = sent.filter((set) => !setOf(state.langArr, set.localeId));
    state.labels = setOf(sent, state.lang)?.labels ?? state.labels;
    state.langArr = [...known, ...added].filter(
      (set) => !applicableLocales || applicableLocales.includes(set.localeId),
    );
  }
  await store.set('available_languages', JSON.stringify(state.langArr));
}
