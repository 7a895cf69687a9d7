import { markAnswers, resultOf } from './submit';
import { answer, coded, form, section, topic } from './testing';

const outcomeField = { available: true };

it('tells the opener the outcomes, scores and marks of the first form', () => {
  const severe = answer('Severe', { code: 'S', significant: true });
  const worrying = { outcomeField, significant: true, answer: [severe, answer('Mild')] };
  const pulse = coded(
    'numericInteger',
    { outcomeField, normalLow: 60, normalHigh: 100 },
    { selected: '120' },
  );
  const entry = form(
    topic([
      section('slider', { outcomeField, selected: 0 }),
      coded('select', { ...worrying, multiSelect: true }, { selected: ['Severe', 'Mild'] }),
      coded('checkbox', worrying, { selected: 'Severe,Mild' }),
      pulse,
    ]),
    topic([section('radio', { selected: 'Yes', answer: [answer('Yes', { score: 2 })] })], {
      topic: 'Falls',
      results: [{ from: 2, to: 9, value: 'High risk', scoreDomainCode: 'RISK' }],
    }),
  );
  const other = form(topic([section('text', { outcomeField, selected: 'more' })]));
  expect(resultOf([entry, other])).toEqual({
    data: [entry, other],
    type: 'submit',
    outcome: [
      { name: 'Question', value: 0, significant: false },
      { name: 'CODE', value: 'Severe', significant: true },
      { name: 'CODE', value: 'Mild', significant: false },
      { name: 'CODE', value: 'Severe,Mild', significant: true },
      { name: 'CODE', value: '120', significant: false },
      { name: 'RISK', value: 2 },
    ],
    topicOutcome: [
      { topic: 'Topic', outcome: '', scoreValue: 0, scoreDomain: null },
      { topic: 'Falls', outcome: 'High risk', scoreValue: 2, scoreDomain: 'RISK' },
    ],
  });
  expect([entry.significant, pulse.resultIndicator]).toEqual([true, 'H']);
});

it('follows the answers as they stand', () => {
  const pulse = coded(
    'numericInteger',
    { outcomeField, normalLow: 60, normalHigh: 100, answer: [answer('120', { code: 'FAST' })] },
    { selected: '', selectedCode: 'FAST', resultIndicator: 'H' },
  );
  const hidden = coded(
    'select',
    { outcomeField, significant: true, answer: [answer('Severe', { significant: true })] },
    {
      selected: 'Severe',
      conditional: true,
      conditionalSectionId: 1,
    },
  );
  const entry = {
    ...form(topic([section('text', { id: 1 }), pulse, hidden], { showTopicInPreview: true })),
    significant: true,
  };
  markAnswers([entry]);
  expect(resultOf([entry]).outcome.map(({ value }) => value)).toEqual([null, null]);
  expect([
    pulse.selectedCode,
    pulse.resultIndicator,
    entry.significant,
    entry.noteContent.topics[0]!.showTopicInPreview,
  ]).toEqual([undefined, undefined, undefined, undefined]);
  expect(hidden.selected).toBe('Severe');
});
