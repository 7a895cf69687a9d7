import { plainDigits } from './text-filters';

export type Amount = number | string;

/** An amount that cannot be read, or is missing where there must be one: taken for zero, it would mean "free of charge". */
export class UnreadableAmount extends Error {}

/** Half up. The tiny share lifts 1.005, which the machine holds as 1.00499…, to its half. */
export const rounded = (hundredths: number): number => Math.round(hundredths * (1 + Number.EPSILON));

/** Whole hundredths of an amount that was typed or received, half up; nothing when it is none. */
export function readAmount(amount: Amount | null | undefined): number | undefined {
  const exact = readExactly(amount);
  return exact === undefined ? undefined : rounded(exact);
}

/** The same with whatever stands behind the hundredths. */
export function readExactly(amount: Amount | null | undefined): number | undefined {
  if (typeof amount === 'number') return Number.isFinite(amount) ? amount * 100 : undefined;
  const text = plainDigits(String(amount ?? ''))
    .replace(/[\s,٬]/g, '')
    .replace('٫', '.');
  if (!/^[+-]?(\d+\.?\d*|\.\d+)$/.test(text)) return undefined;
  return Number(text) * 100;
}

/** Whole hundredths of what somebody owes, which must be there. */
export const owedAmount = (amount: Amount | null | undefined): number => rounded(owedExactly(amount));

/** The same with whatever stands behind the hundredths, for a part of a sum: the sum is rounded, not its parts. */
export function owedExactly(amount: Amount | null | undefined): number {
  const read = readExactly(amount);
  if (read === undefined) throw new UnreadableAmount(`"${amount}" is no amount.`);
  return read;
}

/** Whole hundredths of an amount, so that sums never drift; an absent or empty one is zero. */
export function hundredths(amount: Amount | null | undefined): number {
  return amount == null || String(amount).trim() === '' ? 0 : owedAmount(amount);
}

export const sum = (amounts: readonly number[]): number =>
  amounts.reduce((total, amount) => total + amount, 0);

/** Whole hundredths as a text with two decimals. */
export const amountText = (value: number): string => (value / 100).toFixed(2);

/** An amount out of an answer as it is read, without its sign; what cannot be read stands as it came. */
export function shownAmount(amount: Amount | null | undefined): string {
  const read = readAmount(amount);
  return read === undefined ? String(amount ?? '') : amountText(Math.abs(read));
}

/** An amount as a text with two decimals, half up. */
export function roundTotal(amount: Amount | null | undefined): string {
  return amountText(hundredths(amount));
}

/** The last four digits of the card that a terminal names in its reference. */
export function splitCardNo(instrumentReference: string | number): string {
  return String(instrumentReference).replace(/\D/g, '').slice(-4);
}
