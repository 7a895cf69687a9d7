/** One line of the bench. */
export interface Figure {
  what: string;
  /** Milliseconds. */
  value: number;
  limit: number;
}

/** The middle one of several measurements: one of them may meet a busy machine. */
export const middleOf = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;
