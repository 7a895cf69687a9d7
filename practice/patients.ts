import type { Answers } from './answers';

/** Patients, their history and messages to them. */
export function patients(answers: Answers): void {
  void answers;
}
