import type { Key } from '../state/types';

/** Whether two keys are the same one, when one server sends numbers and the other texts. */
export function sameKey(a: Key | null | undefined, b: Key | null | undefined): boolean {
  return a != null && b != null && String(a) === String(b);
}
