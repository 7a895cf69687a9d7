/** Facts of so many letters stay in one piece. */
const SHORT = 24;

/**
 * Facts in one line. Each runs its own way: "36Y" would fall apart between Arabic words. Without room for all, the
 * line breaks between two of them, not within a date.
 */
export const oneLine = (facts: readonly (string | undefined)[]): string =>
  facts
    // Some servers send a phone number as a number.
    .flatMap((fact) => (fact ? String(fact) : []))
    .map((fact) => `\u2068${fact.length > SHORT ? fact : fact.replaceAll(' ', '\u00a0')}\u2069`)
    .join('\u00a0· ');
