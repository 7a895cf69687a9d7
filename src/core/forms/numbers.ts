import { numberOf, settingsOf, valueOf } from './answers';
import type { Section } from './form-record';

export function limitsOf(section: Section): { least?: number; most?: number } {
  const { minValue, maxValue } = settingsOf(section);
  return { least: numberOf(minValue), most: numberOf(maxValue) };
}

export function stepOf(section: Section): number {
  return numberOf(settingsOf(section).stepCounter) || (section.type === 'numericIntegerRange' ? 1 : 0.1);
}

const decimalsOf = (number: number): number => String(number).split('.')[1]?.length ?? 0;

/** The value one step up or down, which ends at the limits; without a value, the least one. */
export function stepped(section: Section, way: 1 | -1): number | undefined {
  const { least, most } = limitsOf(section);
  const value = numberOf(valueOf(section));
  if (value === undefined) return least;
  const end = way > 0 ? most : least;
  if (end === undefined || (end - value) * way <= 0) return value;
  const step = stepOf(section);
  const next = Number((value + way * step).toFixed(Math.max(decimalsOf(step), decimalsOf(least ?? 0))));
  return way > 0 ? Math.min(next, end) : Math.max(next, end);
}

/** The numbers to pick from: one apart from the least to the most, or 0 to 100 without limits. */
export function numbersToPick(section: Section): number[] {
  const { least, most } = limitsOf(section);
  const [from, to] = least === undefined || most === undefined ? [0, 100] : [least, most];
  return Array.from({ length: Math.max(0, Math.floor(to - from) + 1) }, (_, at) => from + at);
}
