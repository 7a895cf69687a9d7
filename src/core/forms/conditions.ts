import { sameKey } from '../server/same-key';
import { chosenTexts, sectionsOf } from './answers';
import type { Condition, FormContent, Section, Topic } from './form-record';

/** Whether an earlier answer lets a section show. What it hides keeps its answer, but counts as unanswered. */
export function isSectionShown({ sections }: Pick<Topic, 'sections'>, section: Section): boolean {
  return !section.conditional || holds(section, sections.slice(0, sections.indexOf(section)));
}

export function isTopicShown({ topics }: FormContent, topic: Topic): boolean {
  if (!topic.conditional) return true;
  const earlier = topics.slice(0, topics.indexOf(topic));
  const decides = earlier.find(({ id }) => sameKey(id, topic.conditionalTopicId));
  return !decides || (isTopicShown({ topics }, decides) && holds(topic, sectionsOf(decides)));
}

/** The topics that show, whichever of them is open. */
export const shownTopics = (content: FormContent): Topic[] =>
  content.topics.filter((topic) => isTopicShown(content, topic));

export const shownSections = (topic: Topic): Section[] =>
  sectionsOf(topic).filter((section) => isSectionShown(topic, section));

/** A section that nobody knows hides nothing. */
function holds(condition: Condition, sections: Section[]): boolean {
  const decides = sections.find(({ id }) => sameKey(id, condition.conditionalSectionId));
  if (!decides) return true;
  const wanted = condition.conditionalAnswers ?? [];
  return isSectionShown({ sections }, decides) && chosenTexts(decides).some((text) => wanted.includes(text));
}
