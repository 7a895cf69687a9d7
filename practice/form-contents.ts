import { GIVES } from '../src/core/forms/answers';
import type {
  Answer,
  DomainControls,
  FormContent,
  Section,
  SectionType,
  Topic,
} from '../src/core/forms/form-record';

import { OWN } from './spare';

/** The names of what forms measure and ask for by a code. */
export const FORM_FIELDS: Record<string, string> = {
  BPSYS: 'Systolic blood pressure',
  BPDIA: 'Diastolic blood pressure',
  PULSE: 'Pulse',
  TEMP: 'Temperature',
  SPO2: 'Oxygen saturation',
  SYSWEIGHT: 'Weight',
  SYSHEIGHT: 'Height',
  PAINLEVEL: 'Pain now',
  PAINPLACE: 'Where it hurts',
  PAINTIME: 'When it hurts',
  PAINHELP: 'What helps',
  WOUNDSINCE: 'Wound since',
  WOUNDNEXT: 'Next dressing',
  WOUNDALLERGY: 'Reacts to',
  NURSESIGN: 'Signature',
  CATHETER: 'Urinary catheter',
  URINE: 'Urine',
  IOPHOTO: 'Photo of the chart',
  XRREPORT: 'Earlier report',
  PRESDOSE: 'Dose',
  PRESROUTE: 'Route',
  PRESFRQ: 'Frequency',
  PRESSTART: 'Start',
  PRESTIME: 'First dose at',
  PRESDAYS: 'Duration',
  PRESPRN: 'Taken',
  PRESRMKS: 'Remarks',
  PRESIV: 'Infusion over',
};

const answers = (...list: (string | Answer)[]): Answer[] =>
  list.map((one) => (typeof one === 'string' ? { localName: [{ text: one }] } : one));
const scored = (text: string, score: number): Answer => ({ localName: [{ text }], score });
const worrying = (text: string, code: string): Answer => ({ localName: [{ text }], code, significant: true });

/** A question with its own settings. */
const ask = (type: SectionType, text: string, further: Partial<Section> = {}): Section => ({
  type,
  codify: 'N',
  question: [{ text }],
  ...further,
});

/** What the hospital knows by a code, with the settings of its kind. */
const code = (
  type: SectionType,
  domainCode: string,
  domainControls: DomainControls,
  further: Partial<Section> = {},
): Section => ({ type, codify: 'Y', domainCode, domainControls, ...further });

const needed = { mandatory: 'true' };
const tells = { outcomeField: { available: true } };
const unit = (name: string) => ({ uom: { available: true, name } });
const units = (...names: string[]) => ({
  dropdownOptions: names.map((name, at) => ({ name, default: at === 1 })),
});
const when = (conditionalSectionId: string, ...conditionalAnswers: string[]) => ({
  conditional: true,
  conditionalSectionId,
  conditionalAnswers,
});

/** Numbers the topics and their sections, which conditions name. As when it comes from a server, they share nothing. */
function content(...topics: [name: string, sections: Section[], further?: Partial<Topic>][]): FormContent {
  const list = topics.map(([topic, sections, further], at) => ({
    id: String(at + 1),
    topic,
    sections: sections.map((section, index) => ({ ...OWN, id: String(index + 1), ...section })),
    ...further,
  }));
  return JSON.parse(JSON.stringify({ topics: list })) as FormContent;
}

export const vitalSigns = (): FormContent =>
  content(
    [
      'Measurements',
      [
        code('previousResults', 'BPSYS', {
          typeOfResult: 'D',
          selectedDomainCode: 'BPSYS',
          previousResultSince: 30,
          previousNumberofResults: 6,
        }),
        code(
          'numericInteger',
          'BPSYS',
          { ...tells, ...unit('mmHg'), minValue: 40, maxValue: 260, normalLow: 90, normalHigh: 140 },
          needed,
        ),
        code(
          'numericInteger',
          'BPDIA',
          { ...tells, ...unit('mmHg'), minValue: 20, maxValue: 160, normalLow: 60, normalHigh: 90 },
          needed,
        ),
        code('numericInteger', 'PULSE', {
          ...tells,
          ...unit('/min'),
          minValue: 20,
          maxValue: 250,
          normalLow: 60,
          normalHigh: 100,
        }),
        code('numericDecimalRange', 'TEMP', {
          ...tells,
          ...unit('°C'),
          minValue: 34,
          maxValue: 42,
          stepCounter: 0.1,
          normalLow: 36,
          normalHigh: 37.5,
        }),
        ask('caption', 'Breathing'),
        code('slider', 'SPO2', { ...tells, ...unit('%'), minValue: 70, maxValue: 100, stepCounter: 1 }),
        ask('slider', 'Oxygen given, litres a minute', { minValue: 0, maxValue: 15, stepCounter: 1 }),
        ask('captionEnd', ''),
        ask('toggle', 'Measured at rest'),
        ask('dateTimeSegment', 'Next measurement'),
      ],
    ],
    [
      'Weight and height',
      [
        code('numericDecimal', 'SYSWEIGHT', { ...unit('kg'), minValue: 0, maxValue: 350 }),
        code('numericInteger', 'SYSHEIGHT', { ...unit('cm'), minValue: 30, maxValue: 230 }),
      ],
      { formulaApplicable: 'Y' },
    ],
  );

/** The kind of note by which the form names each pain level. */
export const PAIN_NOTE = 'PAIN1';

export const pain = (): FormContent =>
  content([
    'Pain',
    [
      code(
        'numericIntegerRange',
        'PAINLEVEL',
        {
          ...tells,
          minValue: 0,
          maxValue: 5,
          stepCounter: 1,
          answer: answers('No pain', 'Very mild', 'Mild', 'Moderate', 'Severe', 'Worst possible'),
        },
        needed,
      ),
      code('select', 'PAINPLACE', {
        ...tells,
        multiSelect: true,
        significant: true,
        answer: answers('Head', worrying('Chest', 'CHEST'), 'Back', 'Belly', 'Arms', 'Legs'),
      }),
      code('radio', 'PAINTIME', { answer: answers('All the time', 'When moving', 'At night') }),
      ask('radio', 'Does it disturb the sleep?', {
        answer: answers(scored('Not at all', 0), scored('Sometimes', 1), scored('Every night', 3)),
      }),
      code('checkbox', 'PAINHELP', { answer: answers('Rest', 'Warmth, cold', 'Medicine', 'Nothing') }),
      ask('time', 'Last painkiller at', when('5', 'Medicine')),
    ],
    {
      results: [
        { from: 0, to: 1, value: 'Watch', scoreDomainCode: 'PAINRISK' },
        { from: 2, to: 9, value: 'Call the doctor', scoreDomainCode: 'PAINRISK' },
      ],
    },
  ]);

export const woundCare = (): FormContent =>
  content(
    [
      'Wound',
      [
        ask('text', 'Place', needed),
        ask('numericDecimal', 'Length in cm', { minValue: 0, maxValue: 60 }),
        code('dateAndTime', 'WOUNDSINCE', {}),
        ask('checkbox', 'Signs of infection', { answer: answers('Redness', 'Warmth', 'Swelling', 'Smell') }),
        ask('numericIntegerRange', 'Pain while dressing', { minValue: 0, maxValue: 10, stepCounter: 1 }),
        ask('photo', 'Photo'),
        ask('draw', 'Outline'),
      ],
      { multiple: true },
    ],
    [
      'Dressing',
      [
        ask('select', 'Dressing', {
          ...needed,
          answer: answers('Gauze', 'Foam', 'Film', 'None'),
        }),
        ask('textTemplate', 'What was done', {
          ...needed,
          ...when('1', 'Gauze', 'Foam', 'Film'),
          templates: [
            { title: 'Cleaned', content: 'Wound cleaned with saline and dressed.' },
            { title: 'Checked', content: 'Dressing checked:\ndry and in place.' },
          ],
        }),
        code('selectOther', 'WOUNDALLERGY', { answer: answers('Latex', 'Plaster', 'Iodine') }),
        ask('timePeriod', 'Lasts for', { minValue: 1, maxValue: 14, ...units('hours', 'days') }),
        code('dateTimeSegment', 'WOUNDNEXT', { restrictPastDateEntry: 'Y' }),
        ask('file', 'Letter of the surgeon'),
        code('draw', 'NURSESIGN', {}),
      ],
    ],
  );

export const fluidBalance = (): FormContent =>
  content(
    [
      'Taken in',
      [
        ask('dateAndTime', 'Counted since'),
        ask('numericInteger', 'Drinks in ml', { ioType: 'i', minValue: 0, maxValue: 5000 }),
        ask('numericDecimalRange', 'Infusions in ml', {
          ioType: 'i',
          minValue: 0,
          maxValue: 3000,
          stepCounter: 50,
        }),
        ask('segment', 'Meals', { answer: answers('None', 'Some', 'Half', 'Most', 'All', 'Tube') }),
      ],
      { ioChart: true },
    ],
    [
      'Given out',
      [
        code('toggle', 'CATHETER', {}, needed),
        code(
          'numericIntegerRange',
          'URINE',
          { ...unit('ml'), minValue: 0, maxValue: 4000, stepCounter: 50 },
          { ioType: 'o' },
        ),
        ask('previousResults', 'Last blood tests', {
          domainControls: {
            typeOfResult: 'C',
            previousResultCareElement: { conceptCode: 'LAB004', conceptName: 'Potassium' },
            previousResultSince: 365,
            previousNumberofResults: 4,
          },
        }),
        code('photo', 'IOPHOTO', {}),
      ],
      { ioChart: true },
    ],
  );

export const prescription = (): FormContent =>
  content([
    'Prescription',
    [
      code('text', 'PRESDOSE', {}, needed),
      code('segment', 'PRESROUTE', {}, { ...needed, selected: 'By mouth' }),
      code('segment', 'PRESFRQ', {}, needed),
      code('date', 'PRESSTART', { restrictPastDateEntry: true }, needed),
      code('time', 'PRESTIME', {}),
      code('timePeriod', 'PRESDAYS', { minValue: 1, maxValue: 30, ...units('weeks', 'days', 'months') }),
      code('radio', 'PRESPRN', { answer: answers('Regularly', 'When needed') }),
      code('textTemplate', 'PRESRMKS', {
        templates: [{ title: 'With food', content: 'Take it with food and a glass of water.' }],
      }),
      code('text', 'PRESIV', {}, { ...needed, ...when('2', 'Into a vein') }),
    ],
  ]);

/** What each medicine brings for its prescription. */
export const MEDICINE = {
  noteContent: prescription(),
  noteMandatory: true,
  frequencyApplicable: ['Once a day', 'Twice a day', 'Three times a day', 'Four times a day'].map((name) => ({
    name,
  })),
  routeApplicable: ['By mouth', 'Into a vein'].map((name) => ({ name })),
};

export const vaccination = (): FormContent =>
  content(['Vaccination', [code('date', 'PRESSTART', { restrictPastDateEntry: true }, needed)]]);

export const chestXray = (): FormContent =>
  content(
    [
      'Request',
      [
        ask('selectOther', 'Reason', { ...needed, answer: answers('Cough', 'Breathless', 'Before surgery') }),
        ask('radio', 'Could the patient be pregnant?', { ...needed, answer: answers('Yes', 'No') }),
        ask('date', 'Last period', { ...needed, ...when('2', 'Yes') }),
        code('file', 'XRREPORT', {}),
      ],
    ],
    [
      'Consent',
      [ask('text', 'Who has explained the risk', needed)],
      { conditionalTopicId: '1', ...when('2', 'Yes') },
    ],
  );

/** Each control twice, with its own settings and with those of a code; for looking at them. */
export function everyControl(): FormContent {
  const controls: DomainControls = {
    ...units('hours', 'days'),
    answer: answers('None', 'Some', 'Many'),
    minValue: 0,
    maxValue: 10,
    normalLow: 2,
    normalHigh: 8,
    templates: [{ title: 'Checked', content: 'Checked and in order.' }],
    typeOfResult: 'D',
    selectedDomainCode: 'BPSYS',
  };
  const types = Object.keys(GIVES) as SectionType[];
  return content(
    [
      'With their own settings',
      types.map((type) => ask(type, type, { ...controls, domainControls: controls })),
    ],
    [
      'With a code',
      types.map((type) =>
        code(type, '', { ...controls, ...unit('/min') }, { domainName: type, question: [{ text: type }] }),
      ),
    ],
  );
}

/** As long as the longest forms of large hospitals: 150 sections in 12 topics. */
export const longForm = (): FormContent =>
  content(
    ...Array.from({ length: 12 }, (_, topic): [string, Section[]] => [
      `Topic ${topic + 1}`,
      everyControl()
        .topics.flatMap(({ sections }) => sections)
        .slice(0, topic < 6 ? 13 : 12)
        .map((section, at) => ({
          ...section,
          question: [{ text: `Question ${topic + 1}.${at + 1}` }],
        })),
    ]),
  );
