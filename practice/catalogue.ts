import type { Answers } from './answers';

/** The user's catalogue of functions and orders. */
export function catalogue(answers: Answers): void {
  void answers;
}
