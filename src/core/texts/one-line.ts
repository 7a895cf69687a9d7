/** Facts of so many letters stay in one piece. */
const SHORT = 18;

/** Between facts that run their own ways, an element has nothing else to tell its direction by. */
const RIGHT_TO_LEFT = '\u200f';

/**
 * Facts in one line. Each runs its own way: "36Y" would fall apart between Arabic words. Without room for all, the
 * line breaks between two of them, not within a date.
 */
export function oneLine(facts: readonly (string | undefined)[]): string {
  const line = facts
    // Some servers send a phone number as a number.
    .flatMap((fact) => (fact ? String(fact) : []))
    .map((fact) => `\u2068${fact.length > SHORT ? fact : fact.replaceAll(' ', '\u00a0')}\u2069`)
    .join('\u00a0· ');
  return line && document.dir === 'rtl' ? RIGHT_TO_LEFT + line : line;
}
