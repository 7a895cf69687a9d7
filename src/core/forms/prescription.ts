import { showDate } from '../texts/dates';
import type { FormContent, Section } from './form-record';

/** The lines of a prescription's summary, each with the codes of what it tells. */
const LINES = [
  ['PRESDOSE', 'PRESROUTE'],
  ['PRESSTART', 'PRESFRQ', 'PRESDAYS'],
  ['PRESRMKS'],
  ['PRESPRN'],
  ['PRESIV'],
];

/** What a prescription says, as lists of facts that each make a line; nothing for what is not answered. */
export function summaryOf(form: FormContent | undefined): string[][] {
  const sections = form?.topics?.[0]?.sections ?? [];
  return LINES.map((codes) =>
    sections
      .filter(({ domainCode }) => codes.includes(domainCode ?? ''))
      .map(answerOf)
      .filter(Boolean),
  ).filter((facts) => facts.length);
}

function answerOf(section: Section): string {
  const { domainCode, domainName = '', selected, dropdownOptionSelected = '' } = section;
  if (selected === undefined || selected === null || selected === '' || selected === false) return '';
  if (selected === true) return domainName;
  if (domainCode === 'PRESSTART') return showDate(String(selected), 'field');
  return `${String(selected)} ${domainCode === 'PRESDAYS' ? dropdownOptionSelected : ''}`.trim();
}
