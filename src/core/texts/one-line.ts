/** Facts in one line. Each runs its own way: "36Y" would fall apart between Arabic words. */
export const oneLine = (facts: readonly (string | undefined)[]): string =>
  facts
    .filter(Boolean)
    .map((fact) => `\u2068${fact}\u2069`)
    .join(' · ');
