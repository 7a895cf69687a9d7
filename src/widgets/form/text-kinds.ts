import { mobileOf } from '../../core/texts/contact';
import { digitsOnly, plainDigits, withoutMarks } from '../../core/texts/text-filters';

/** How a text is typed: the keys that the phone offers, and what stays of each key or pasted text. */
interface Kind {
  type?: 'tel';
  mode?: 'numeric' | 'tel' | 'decimal' | 'email';
  capitals?: 'words' | 'characters' | 'none';
  clean?: (typed: string) => string;
}

export const KINDS = {
  text: {} as Kind,
  /** Names of people and places begin with a capital letter. */
  name: { capitals: 'words', clean: withoutMarks } as Kind,
  /** Numbers that may hold letters: passports, policies, references. */
  identifier: { capitals: 'characters', clean: (typed) => plainDigits(withoutMarks(typed)) } as Kind,
  digits: { mode: 'numeric', clean: digitsOnly } as Kind,
  /** A number that its rule judges as it was typed: "2.5" must not turn into 25. */
  number: { mode: 'decimal', clean: plainDigits } as Kind,
  /** A measured number, with no digit cut. What can't be read as one goes to the page as it was typed. */
  measure: { mode: 'decimal', clean: (typed) => plainDigits(withoutMarks(typed)) } as Kind,
  /** The same, where a comma parts thousands. */
  count: { mode: 'decimal', clean: (typed) => plainDigits(withoutMarks(typed)) } as Kind,
  phone: {
    type: 'tel',
    mode: 'tel',
    clean: (typed) =>
      plainDigits(typed)
        .replace(/[^\d+]/g, '')
        .replace(/(?!^)\+/g, ''),
  } as Kind,
  amount: { mode: 'decimal', clean: amountOnly } as Kind,
  percent: { mode: 'decimal', clean: amountOnly } as Kind,
  email: {
    mode: 'email',
    capitals: 'none',
    clean: (typed) => withoutMarks(typed).replace(/\s/g, ''),
  } as Kind,
};

export type TextKind = keyof typeof KINDS;

/** What a page gets of a typed text; `ownCode` is the dialling code of the hospital's country. */
export function keptOf(kind: TextKind, typed: string, ownCode: string): string {
  const text = typed.trim();
  if (kind === 'phone') return mobileOf(text, ownCode);
  if (kind === 'measure' || kind === 'count') return numberIn(text, kind) ?? text;
  return kind === 'amount' || kind === 'percent' ? amountOf(text) : text;
}

/**
 * What an input holds after a key or a pasted text, and where its cursor stands then. What goes beyond the
 * longest length falls away where it was typed, never at the end of what was there before.
 */
export function typedInto(
  { value, selectionStart }: Pick<HTMLInputElement, 'value' | 'selectionStart'>,
  kind: TextKind,
  longest: number,
  before: string,
): { text: string; caret: number } {
  const clean = KINDS[kind].clean ?? ((typed: string) => typed);
  const text = clean(value);
  const caret = Math.min(clean(value.slice(0, selectionStart ?? value.length)).length, text.length);
  const excess = Math.min(Math.max(text.length - Math.max(longest, before.length), 0), caret);
  return { text: text.slice(0, caret - excess) + text.slice(caret), caret: caret - excess };
}

/** The characters of an amount as they were typed, with at most two decimals behind a point. */
function amountOnly(typed: string): string {
  const text = plainDigits(typed)
    .replace(/٬/g, ',')
    .replace(/٫/g, '.')
    .replace(/[^\d.,]/g, '');
  const [whole = '', ...rest] = text.split('.');
  return rest.length ? `${whole || '0'}.${rest.join('').replace(/,/g, '').slice(0, 2)}` : whole;
}

/** A comma before three digits parts thousands; another one is the decimal point of some phones' keys. */
function amountOf(typed: string): string {
  const [whole = '', decimals = ''] = typed
    .replace(/,(?=(\d{3},)*\d{3}(\D|$))/g, '')
    .replace(/,/g, '.')
    .split('.');
  return decimals ? `${whole || '0'}.${decimals.slice(0, 2)}` : whole;
}

const THOUSANDS = /^-?[1-9]\d{0,2}(,\d{3})+$/;

/** A typed number with a decimal point; nothing for what could be read in two ways, or in none. */
function numberIn(typed: string, kind: 'measure' | 'count'): string | undefined {
  const text = typed
    .replace(/^[\u2010-\u2015\u2212]/, '-')
    .replace(/٬/g, ',')
    .replace(/٫/g, '.');
  if (THOUSANDS.test(text)) return kind === 'count' ? text.replace(/,/g, '') : undefined;
  const [, minus, whole, decimals] = /^(-?)(\d*)[.,]?(\d*)$/.exec(text) ?? [];
  if (!whole && !decimals) return undefined;
  return `${minus}${whole || '0'}${decimals && `.${decimals}`}`;
}
