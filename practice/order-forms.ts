import type { FormContent, Section } from '../src/core/forms/form-record';

const coded = (
  id: string,
  type: Section['type'],
  code: string,
  name: string,
  more: Partial<Section> = {},
): Section => ({
  id,
  type,
  codify: 'Y',
  domainCode: code,
  domainName: name,
  ...more,
});

const answers = (...texts: string[]) => texts.map((text) => ({ localName: [{ text }] }));

/** Asks what the radiographer has to know. */
export const chestXray = (): FormContent => ({
  topics: [
    {
      id: '1',
      topic: 'Chest X-ray',
      sections: [
        {
          id: '1',
          type: 'text',
          codify: 'N',
          mandatory: 'true',
          question: [{ text: 'Reason for the picture' }],
        },
        {
          id: '2',
          type: 'radio',
          codify: 'N',
          question: [{ text: 'Earlier pictures elsewhere?' }],
          answer: answers('Yes', 'No'),
        },
        {
          id: '3',
          type: 'text',
          codify: 'N',
          question: [{ text: 'In which hospital?' }],
          conditional: true,
          conditionalSectionId: '2',
          conditionalAnswers: ['Yes'],
        },
      ],
    },
  ],
});

/** What a pharmacist needs: how much, how often, and for how long. */
export const prescription = (): FormContent => ({
  topics: [
    {
      id: '1',
      topic: 'Prescription',
      sections: [
        coded('1', 'text', 'PRESDOSE', 'Dose', { mandatory: 'true' }),
        coded('2', 'select', 'PRESROUTE', 'Route', {
          selected: 'By mouth',
          domainControls: { answer: answers('By mouth', 'By injection', 'On the skin') },
        }),
        coded('3', 'date', 'PRESSTART', 'Start'),
        coded('4', 'select', 'PRESFRQ', 'How often', {
          mandatory: 'true',
          domainControls: { answer: answers('Once a day', 'Twice a day', 'Three times a day') },
        }),
        coded('5', 'timePeriod', 'PRESDAYS', 'For how long', {
          domainControls: { dropdownOptions: [{ name: 'Days', default: true }, { name: 'Weeks' }] },
        }),
        coded('6', 'text', 'PRESRMKS', 'Remarks'),
      ],
    },
  ],
});
