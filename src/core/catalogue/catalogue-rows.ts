import type { DirectiveControls, DirectiveEntry, EntityCatalogue } from './catalogue-calls';
import { OPTIONS } from '../state/permissions';
import type { Key } from '../state/types';

/** The columns of the catalogue table: one row a concept of a directive of a facility. */
export const COLUMNS = [
  'entity_id',
  'facility_id',
  'directive_id',
  'directive_name',
  'concept_id',
  'concept_name',
  'concept_controls',
  'initiate_channel',
  'launch_notes_on_select',
  'ce_selection_option',
  'updated_date',
  'person_id',
  'times_used',
  'directive_controls',
  'group_code',
  'group_name',
  'group_seq_no',
  'context',
  'localDirectiveName',
  'localLabel',
  'localPicklistGroupName',
] as const;

/** The columns whose values come from the concept itself. */
type ConceptColumn = 'concept_id' | 'concept_name' | 'concept_controls' | 'localLabel';

/** What all concepts of a directive of one facility have in common. */
export type DirectiveRow = Record<Exclude<(typeof COLUMNS)[number], ConceptColumn>, string | null>;

/** A directive of one facility's catalogue. */
export interface Place {
  entityId: string;
  facilityId: Key;
  directive: DirectiveEntry;
}

export function directiveRow(
  { entityId, facilityId, directive }: Place,
  person: string,
  updated: string,
): DirectiveRow {
  const controls = controlsOf(directive);
  return {
    entity_id: text(entityId),
    facility_id: text(facilityId),
    directive_id: text(directive.directiveCode),
    directive_name: text(directive.directiveName),
    initiate_channel: text(directive.initiateCollaborationChannel),
    launch_notes_on_select: text(directive.launchClinicalNoteOnSelect),
    ce_selection_option: text(directive.CEselectionOption),
    updated_date: updated,
    person_id: person,
    times_used: '0',
    directive_controls: text(controls),
    group_code: text(directive.picklistGroupCode),
    group_name: text(directive.picklistGroupName),
    group_seq_no: text(directive.picklistGroupSeqNo),
    context: text(controls.nonPatientSpecific),
    localDirectiveName: text(directive.localDirectiveName),
    localPicklistGroupName: text(directive.localPicklistGroupName),
  };
}

/** The directives of a catalogue, in the server's order. */
export function placesOf(entities: EntityCatalogue[]): Place[] {
  return entities.flatMap(({ entityId, catalogs }) =>
    records(catalogs).flatMap(({ facilityId, list }) =>
      records(list).map((directive) => ({ entityId, facilityId, directive })),
    ),
  );
}

/** The codes of the options that a catalogue holds, wherever they stand. */
export function optionCodes(entities: EntityCatalogue[]): string[] {
  const held = new Set(
    entities
      .flatMap(({ catalogs }) => records(catalogs))
      .flatMap(({ list, otherContent }) => [...records(list), ...records(otherContent)])
      .flatMap(({ selectedConcepts }) => records(selectedConcepts))
      .map((concept) => concept.id),
  );
  return Object.values(OPTIONS).filter((code) => held.has(code));
}

function controlsOf(directive: DirectiveEntry): DirectiveControls {
  const { picklistGroupCode, picklistGroupName } = directive;
  if (directive.directiveControls) {
    return { ...directive.directiveControls, picklistGroupCode, picklistGroupName };
  }
  return {
    referralRelated: directive.referralRelated || null,
    referralTarget: directive.referralTarget || null,
    integrateHis: directive.integrateHis || null,
    integrateHisType: directive.integrateHisType || null,
    isPrescription: directive.isPrescription || null,
    picklistGroupCode: picklistGroupCode || null,
    picklistGroupName: picklistGroupName || null,
    nonPatientSpecific: 'N',
  };
}

/** The records of a list from the server; what is no list counts as empty. */
export function records<T extends object>(list: T[] | undefined): T[] {
  return Array.isArray(list) ? list.filter((entry) => entry !== null && typeof entry === 'object') : [];
}

/** How a value is stored: texts as they are, everything else as JSON. */
function text(value: unknown): string | null {
  if (value === undefined || value === null) return null;
  return typeof value === 'string' ? value : JSON.stringify(value);
}
