/** Keeps the digits of a typed text, leading zeros included. */
export function digitsOnly(text: string | null | undefined, maxLength = Infinity): string {
  return (text ?? '').replace(/\D/g, '').slice(0, maxLength);
}
