import type { Answers } from './answers';

/** Code lists of the facility: clinics, reasons, billing groups. */
export function masters(answers: Answers): void {
  void answers;
}
