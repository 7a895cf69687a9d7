import { answersOf, chosenTexts, codeOf, isCoded, sectionsOf, settingsOf, textOf, valueOf } from './answers';
import { isTopicShown, shownSections } from './conditions';
import { hasAnswers } from './filling';
import type { FilledFormResult, FormEntry, Outcome, Section, Topic } from './form-record';
import { markOf, scoreOf } from './measures';

/** Brings up to date what depends on the answers: the codes of the chosen ones, and which topics have any. */
export function markAnswers(entries: FormEntry[]): void {
  for (const { noteContent } of entries) {
    for (const topic of noteContent.topics) {
      for (const section of sectionsOf(topic)) put(section, 'selectedCode', codeOf(section));
      put(topic, 'showTopicInPreview', (isTopicShown(noteContent, topic) && hasAnswers(topic)) || undefined);
    }
  }
}

/** What the opener gets. Only the first form has outcomes, and marks at its measurements. */
export function resultOf(entries: FormEntry[]): FilledFormResult {
  const result: FilledFormResult = { data: entries, outcome: [], type: 'submit', topicOutcome: [] };
  const [first] = entries;
  if (!first) return result;
  for (const topic of first.noteContent.topics) {
    const isShown = isTopicShown(first.noteContent, topic);
    const shown = isShown ? shownSections(topic) : [];
    for (const section of sectionsOf(topic)) {
      put(section, 'resultIndicator', markOf(section));
      result.outcome.push(...outcomesOf(section, shown.includes(section)));
    }
    const score = scoreOf(isShown ? topic : { ...topic, sections: [] });
    result.topicOutcome.push(score);
    if (score.scoreDomain && score.scoreValue)
      result.outcome.push({ name: score.scoreDomain, value: score.scoreValue });
  }
  put(first, 'significant', result.outcome.some(({ significant }) => significant) || undefined);
  return result;
}

/** What a section says to the opener; a hidden one has no value. */
function outcomesOf(given: Section, isShown: boolean): Outcome[] {
  if (!settingsOf(given).outcomeField?.available) return [];
  const section = isShown ? given : { ...given, selected: undefined };
  const value = valueOf(section);
  if (!isCoded(section)) return [{ name: section.question?.[0]?.text, value, significant: false }];
  const outcome = (value: unknown, texts: unknown[]): Outcome => ({
    name: section.domainCode,
    value,
    significant: isSignificant(section, texts),
  });
  const isSelect = section.type === 'select' || section.type === 'selectOther';
  if (isSelect && section.domainControls?.multiSelect === true)
    return (Array.isArray(value) ? value : []).map((one) => outcome(one, [one]));
  return [outcome(value || value === 0 ? value : null, chosenTexts(section))];
}

const isSignificant = (section: Section, texts: unknown[]): boolean =>
  !!section.domainControls?.significant &&
  answersOf(section).some((answer) => !!answer.significant && texts.includes(textOf(answer)));

/** Sets a field, or takes it away where there is nothing to say. */
function put<Item extends FormEntry | Topic | Section, Field extends keyof Item>(
  item: Item,
  field: Field,
  value: Item[Field] | undefined,
): void {
  if (value === undefined) delete item[field];
  else item[field] = value;
}
