import { showDate } from '../texts/dates';
import type { LabelKey } from '../texts/labels';
import { GIVES, answersOf, earlierResults, isCoded, textOf, valueOf } from './answers';
import type { Section } from './form-record';

/** The names of what forms ask for, by their codes. */
export type FieldNames = Readonly<Record<string, string>>;

export const nameOf = (section: Section, names: FieldNames): string =>
  (isCoded(section) ? section.domainName || names[section.domainCode ?? ''] : section.question?.[0]?.text) ??
  '';

/** What a coded section is measured in. */
export function unitOf(section: Section): string {
  const { available, name, formula } = (isCoded(section) && section.domainControls?.uom) || {};
  return (available && (name || formula)) || '';
}

/** A section's answer as people read it; photos, files and drawings are shown in other ways. */
export function readAnswer(section: Section, say: (label: LabelKey) => string): string {
  const value = valueOf(section);
  const moment = value as string | undefined;
  switch (GIVES[section.type]) {
    case 'switch':
      return value === undefined ? '' : say(value ? 'yes_cform' : 'no_cform');
    case 'day':
      return showDate(moment);
    case 'moment':
      return showDate(moment, 'dateTime');
    case 'time':
      return showDate(moment, 'time');
    case 'number':
      return joined([value, value !== undefined && unitOf(section)], ' ');
    case 'period':
      return joined([value, value !== undefined && section.dropdownOptionSelected], ' ');
    case 'results':
      return joined(earlierResults(section)?.map(({ resultNum }) => resultNum) ?? []);
    case 'ticks':
      return (
        joined(
          answersOf(section)
            .filter(({ selected }) => selected)
            .map(textOf),
        ) || joined([value])
      );
    case 'pictures':
    case 'files':
    case 'drawing':
      return '';
    default:
      return joined([value, section.type === 'selectOther' && section.selectedOther].flat());
  }
}

const joined = (parts: unknown[], between = ', ') =>
  parts.filter((part) => part === 0 || !!part).join(between);
