import type { Answers } from './answers';

/** The user's teams and their tasks. */
export function team(answers: Answers): void {
  void answers;
}
