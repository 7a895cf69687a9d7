/*
 * Holds the filled forms and measured results of the practice world, and answers the calls that
 * read them. A submitted form goes through keepForm, which has checkForm test each section before
 * anything is stored, then stores a copy and turns its coded numbers into results. The handlers
 * registered by forms read the same two lists in world.forms. Both lists are appended to in order
 * of time, and the handlers rely on that to find the newest entry.
 */
import { getDomainCodes } from '../src/core/catalogue/catalogue-calls';
import { GIVES, isCoded, numberOf, valueOf } from '../src/core/forms/answers';
import { getOpenForm, getReportsForForms } from '../src/core/forms/form-calls';
import type { EarlierResult, FormContent, Section } from '../src/core/forms/form-record';
import { markOf } from '../src/core/forms/measures';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import { Refusal, type Answers } from './answers';
import { KARIM } from './families';
import { FORM_FIELDS } from './form-contents';
import { needsWhole } from './spare';
import type { World } from './world';

interface Filled {
  patientId: Key;
  conceptCode: string;
  noteContent: FormContent;
}

interface Result extends EarlierResult {
  patientId: Key;
  /** What was measured, or the order that it is a result of. */
  code: string;
  at: number;
}

/** What was filled in, oldest first. */
export interface Forms {
  filled: Filled[];
  results: Result[];
}

const DAY = 86_400_000;

/**
 * Ages are counted back from the moment of the call, so a new world has results 40, 20, 12 and 5
 * days old whenever it is made. Keep the rows oldest first, because the reports handler reverses
 * them without sorting.
 */
export function newForms(): Forms {
  const result = (code: string, days: number, resultNum: number, normalcyInd: string) => ({
    patientId: KARIM,
    code,
    resultNum,
    normalcyInd,
    at: Date.now() - days * DAY,
  });
  return {
    filled: [],
    results: [
      result('BPSYS', 40, 150, 'H'),
      result('LAB004', 20, 3.2, 'L'),
      result('BPSYS', 12, 146, 'H'),
      result('BPSYS', 5, 134, ''),
    ],
  };
}

/** What belongs to the phone and never leaves it. */
const OF_THE_PHONE = [
  'selectedPic',
  'selectedFile',
  'selectedDrawing',
  'typed',
  'localUrl',
  'realUrl',
  'fullImage',
  'resolved',
];

/**
 * Days and times must also come as full UTC moments: "2024-05-01T08:30:00Z" fits, while "08:30" or
 * an offset such as "+03:00" does not.
 */
const MOMENT = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?Z$/;

/** Whether an answer is what its control gives. */
function fits({ files }: World, { type, selected }: Section): boolean {
  const isStored = (path: unknown) => files.kept.has(path as string);
  switch (GIVES[type]) {
    case 'switch':
      return typeof selected === 'boolean';
    case 'number':
    case 'period':
      return numberOf(selected) !== undefined;
    case 'day':
    case 'moment':
    case 'time':
      return MOMENT.test(String(selected));
    case 'drawing':
      return isStored(selected);
    case 'pictures':
    case 'files':
      // An empty list passes, since every holds for no elements.
      return Array.isArray(selected) && selected.every(isStored);
    default:
      return true;
  }
}

/** Refuses a form that real servers could not read. */
export function checkForm(world: World, { topics }: FormContent): void {
  for (const section of topics.flatMap(({ sections }) => sections)) {
    needsWhole(section);
    // This must come before fits, whose default branch would accept an unknown type with any
    // answer.
    if (!(section.type in GIVES)) throw new Refusal(`There is no control ${section.type}.`);
    const stray = OF_THE_PHONE.find((field) => field in section);
    if (stray) throw new Refusal(`${stray} belongs to the phone.`);
    // Sections without a value pass, so a form may be kept partly filled.
    if (valueOf(section) !== undefined && !fits(world, section))
      throw new Refusal(`${JSON.stringify(section.selected)} is no answer of ${section.type}.`);
  }
}

/** Keeps a filled form; what it measures is an earlier result the next time. */
export function keepForm(world: World, patientId: Key, conceptCode: string, noteContent: FormContent): void {
  checkForm(world, noteContent);
  // The copy keeps later changes to the caller's object out of the stored form.
  world.forms.filled.push({ patientId, conceptCode, noteContent: structuredClone(noteContent) });
  for (const section of noteContent.topics.flatMap(({ sections }) => sections)) {
    const resultNum = numberOf(valueOf(section));
    // Text answers and numbers without a code stay in the form but give no result.
    if (!isCoded(section) || resultNum === undefined) continue;
    const normalcyInd = markOf(section) ?? '';
    world.forms.results.push({
      patientId,
      code: section.domainCode!,
      resultNum,
      normalcyInd,
      at: Date.now(),
    });
  }
}

export function forms(answers: Answers): void {
  answers.on(getDomainCodes, ['domain'], () =>
    Object.entries(FORM_FIELDS).map(([code, name]) => ({ code, name })),
  );

  answers.on(getReportsForForms, ['domain', 'patient', 'domainCode'], (body, { world }) => {
    // Without previousResultsSince the bound is -Infinity and every age passes. With 30, the
    // seeded BPSYS results of 12 and 5 days remain; reversed, a limit of 1 gives 134.
    const since = Date.now() - (body.previousResultsSince ?? Infinity) * DAY;
    return world.forms.results
      .filter(
        ({ patientId, code, at }) =>
          sameKey(patientId, body.patient) && code === body.domainCode && at > since,
      )
      .reverse()
      .slice(0, body.limit)
      .map(({ resultNum, normalcyInd }) => ({ resultNum, normalcyInd }));
  });

  answers.on(
    getOpenForm,
    ['conceptCode', 'encounterId', 'patientId'],
    ({ conceptCode, patientId }, { world }) => {
      const known = world.forms.filled.filter(
        (form) => sameKey(form.patientId, patientId) && form.conceptCode === conceptCode,
      );
      // The last match is the newest form; with none, noteContent is undefined.
      return { noteContent: known.at(-1)?.noteContent };
    },
  );
}
