import { isTopicShown, shownSections } from './conditions';
import type { Section } from './form-record';
import { answer, form, section, topic } from './testing';

/** Which of a topic's sections show, by their ids. */
const idsShown = (...sections: Section[]) => shownSections(topic(sections)).map(({ id }) => id);
const after = (conditionalSectionId: string, ...conditionalAnswers: string[]) => ({
  conditional: true,
  conditionalSectionId,
  conditionalAnswers,
});

describe('what an answer decides', () => {
  it.each([
    ['the wanted answer', section('radio', { selected: 'Yes' }), true],
    ['another answer', section('radio', { selected: 'No' }), false],
    ['no answer', section('radio'), false],
    ['one of several', section('select', { selected: ['No', 'Yes'] }), true],
    [
      'one of several ticks',
      section('checkbox', { selected: 'No,Yes', answer: [answer('Yes', { selected: true }), answer('No')] }),
      true,
    ],
  ])('shows with %s', (_, decides, isShown) => {
    const shown = idsShown({ ...decides, id: 1 }, section('text', { id: 2, ...after('1', 'Yes') }));
    expect(shown.includes(2)).toBe(isShown);
  });

  it('takes an untouched switch for one that is off', () => {
    expect(
      idsShown(section('toggle', { id: 1 }), section('text', { id: 2, ...after('1', 'false') })),
    ).toEqual([1, 2]);
  });

  it('is hidden with what decides it, while an unknown section hides nothing', () => {
    const sections = [
      section('radio', { id: 1, selected: 'No' }),
      section('radio', { id: 2, selected: 'Yes', ...after('1', 'Yes') }),
      section('text', { id: 3, ...after('2', 'Yes') }),
      section('text', { id: 4, ...after('9', 'Yes') }),
    ];
    expect(idsShown(...sections)).toEqual([1, 4]);
  });

  it('can be a whole topic, and those that depend on it', () => {
    const fallen = topic([section('radio', { id: 1, selected: 'No' })], { id: 'A' });
    const injury = topic([section('radio', { id: 1, selected: 'Yes' })], {
      id: 'B',
      conditionalTopicId: 'A',
      ...after('1', 'Yes'),
    });
    const care = topic([], { id: 'C', conditionalTopicId: 'B', ...after('1', 'Yes') });
    const { noteContent } = form(fallen, injury, care);
    const shown = () => noteContent.topics.filter((one) => isTopicShown(noteContent, one));
    expect(shown()).toEqual([fallen]);
    fallen.sections[0]!.selected = 'Yes';
    expect(shown()).toEqual([fallen, injury, care]);
  });
});
