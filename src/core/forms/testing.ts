import type { Answer, FormEntry, Section, SectionType, Topic } from './form-record';

/** The shortest records for tests: an answer by its text, a section by its type, a form of one topic. */
export const answer = (text: string, further: Partial<Answer> = {}): Answer => ({
  localName: [{ text }],
  ...further,
});

export const section = (type: SectionType, further: Partial<Section> = {}): Section => ({
  type,
  codify: 'N',
  question: [{ text: 'Question' }],
  ...further,
});

export const coded = (
  type: SectionType,
  domainControls: Section['domainControls'],
  further: Partial<Section> = {},
): Section => ({ type, codify: 'Y', domainCode: 'CODE', domainControls, ...further });

export const topic = (sections: Section[], further: Partial<Topic> = {}): Topic => ({
  id: '1',
  topic: 'Topic',
  sections,
  ...further,
});

export const form = (...topics: Topic[]): FormEntry => ({ id: 'FORM', noteContent: { topics } });
