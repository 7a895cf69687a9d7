/** Failures that nobody waits for end here. Never pass tokens, PINs or patients' data. */
export function log(what: string, cause?: unknown): void {
  console.warn(what, cause instanceof Error ? cause.message : (cause ?? ''));
}
