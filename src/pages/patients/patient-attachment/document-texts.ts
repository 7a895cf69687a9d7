import { showDate } from '../../../core/texts/dates';
import type { PatientDocument } from '../document-calls';

/** The number and the place of issue: "A1234567, Doha". */
export function numberLine({ docNum, issPlace }: PatientDocument): string {
  return [docNum, issPlace].filter(Boolean).join(', ');
}

/** From the issue to the expiry: "05-Mar-2020 - 04-Mar-2030"; either side may be blank. */
export function dateLine({ issDate, exDate }: PatientDocument): string {
  return issDate || exDate ? `${showDate(issDate, 'dashed')} - ${showDate(exDate, 'dashed')}` : '';
}
