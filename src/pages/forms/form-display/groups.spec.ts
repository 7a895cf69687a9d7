import { picturesIn } from '../../../core/forms/answers';
import { missingAnswers } from '../../../core/forms/filling';
import {
  hasForm,
  type FormContent,
  type Section,
  type SectionType,
  type Topic,
} from '../../../core/forms/form-record';
import { markAnswers, resultOf } from '../../../core/forms/submit';
import { form, section, topic } from '../../../core/forms/testing';
import { groupsOf } from './groups';

it('a form that this app knows only in part is shown and submitted', () => {
  const unknown = section('hologram' as SectionType, { mandatory: 'true' });
  const untyped = { mandatory: 'true', selected: 'told elsewhere' } as Section;
  const bare = { topic: 'Bare' } as Topic;
  const entry = form(topic([unknown, untyped]), bare);
  expect([...missingAnswers([entry]), ...picturesIn([entry])]).toEqual([]);
  markAnswers([entry]);
  expect(resultOf([entry]).topicOutcome.map(({ topic }) => topic)).toEqual(['Topic', 'Bare']);
  expect(hasForm({ noteContent: {} as FormContent })).toBe(false);
  expect(groupsOf([entry]).map(({ columns }) => columns)).toEqual([[unknown, untyped]]);
});
