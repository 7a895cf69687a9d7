import { showDate } from '../texts/dates';
import type { LabelKey } from '../texts/labels';
import { valueOf } from './answers';
import { shownSections } from './conditions';
import type { FormContent, Section } from './form-record';
import { nameOf, readAnswer, type FieldNames } from './reading';

/** The lines of a prescription's summary, each with the codes of what it tells. */
const LINES = [
  ['PRESDOSE', 'PRESROUTE'],
  ['PRESSTART', 'PRESFRQ', 'PRESDAYS'],
  ['PRESRMKS'],
  ['PRESPRN'],
  ['PRESIV'],
];

/** What a prescription says, as lists of facts that each make a line; nothing for what is not answered. */
export function summaryOf(
  form: FormContent | undefined,
  names: FieldNames = {},
  say: (label: LabelKey) => string,
): string[][] {
  const [first] = form?.topics ?? [];
  const sections = first ? shownSections(first) : [];
  const factOf = (section: Section): string => {
    const value = valueOf(section);
    if (typeof value === 'boolean') return value ? nameOf(section, names) : '';
    if (section.domainCode === 'PRESSTART') return showDate(value as string | undefined, 'field');
    return readAnswer(section, say);
  };
  return LINES.map((codes) =>
    sections
      .filter(({ domainCode = '' }) => codes.includes(domainCode))
      .map(factOf)
      .filter(Boolean),
  ).filter((facts) => facts.length);
}
