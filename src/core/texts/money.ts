/** Whole hundredths of an amount, half up, so that sums never drift. */
export function hundredths(amount: number | string | null | undefined): number {
  const value = Number(amount ?? 0);
  // The tiny share lifts 1.005, which the machine holds as 1.00499…, to its half.
  return Number.isFinite(value) ? Math.round(value * 100 * (1 + Number.EPSILON)) : 0;
}

/** An amount as a text with two decimals, half up. */
export function roundTotal(amount: number | string | null | undefined): string {
  return (hundredths(amount) / 100).toFixed(2);
}

/** The last four digits of the card that a terminal names in its reference. */
export function splitCardNo(instrumentReference: string): string {
  return instrumentReference.replace(/\D/g, '').slice(-4);
}
