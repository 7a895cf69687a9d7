import type { Answers } from './answers';

/** Patients' photos and documents. */
export function documents(answers: Answers): void {
  void answers;
}
