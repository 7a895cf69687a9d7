import type en from '../../assets/locale/en.json';
import { log } from '../../platform/log';
import { store } from '../../platform/store';
import type { Resource } from '../state/resource';
import type { LabelSet, LocalNameList } from '../state/types';

/** The name of a text; each has its English and Arabic in assets/locale. */
export type LabelKey = keyof typeof en;

export type Texts = Record<string, string>;

type Languages = Pick<Resource, 'lang' | 'dir' | 'labels' | 'langArr' | 'builtInLabels'> &
  Partial<Pick<Resource, 'savesOnce'>>;

/** What promises that nothing is done twice, and what is true where the servers don't see to that. */
const PROMISES: Partial<Record<string, LabelKey>> = {
  unclear_pay: 'unclear_maybe_twice_pay',
  same_or_new_deed: 'same_or_new_maybe_twice_deed',
  unanswered_bappt: 'unanswered_maybe_twice_bappt',
};

/** The text of a label: from the server's set, else from the app's own file. */
export function labelText(state: Languages, name: string, lang = state.lang): string {
  const key = (!state.savesOnce && PROMISES[name]) || name;
  const fromServer = lang === state.lang ? state.labels : setOf(state.langArr, lang)?.labels;
  const { [lang ?? 'en']: own, en } = state.builtInLabels;
  return fromServer?.[key] ?? own?.[key] ?? en?.[key] ?? '';
}

function setOf(sets: LabelSet[], lang: string | undefined): LabelSet | undefined {
  return sets.find((set) => set.localeId === lang);
}

/** Makes a language the current one, with its direction; done as soon as there are texts to show. */
export async function useLanguage(state: Languages, lang: string | undefined): Promise<void> {
  if (lang) state.lang = lang;
  state.dir = state.lang === 'ar' ? 'rtl' : 'ltr';
  state.labels = setOf(state.langArr, state.lang)?.labels ?? state.labels;
  document.documentElement.lang = state.lang ?? 'en';
  document.documentElement.dir = state.dir;
  const own = loadBuiltIn(state.builtInLabels, state.lang === 'ar' ? 'ar' : 'en');
  if (!state.labels) await own;
}

/** Fetches the app's own texts of a language, once. */
async function loadBuiltIn(texts: Languages['builtInLabels'], lang: 'en' | 'ar'): Promise<void> {
  if (texts[lang]) return;
  try {
    texts[lang] = (await (await fetch(`assets/locale/${lang}.json`)).json()) as Texts;
  } catch (failure) {
    log(`No built-in texts for ${lang}`, failure);
  }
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
  await useLanguage(state, lang);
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
    // A phone that lost its sets keeps the language that its user chose.
    await useLanguage(state, state.lang ?? sent.filter((set) => set.default).at(-1)?.localeId);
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
