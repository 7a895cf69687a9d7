import { centralCall } from './call';
import type { Concept, Key, LocalNameList } from './types';

/** How a directive is worked with; the order screens read further fields of it. */
export interface DirectiveControls {
  /** "Y" for work without a patient, "N" for work on one. */
  nonPatientSpecific?: string;
  picklistGroupCode?: string | null;
  picklistGroupName?: string | null;
  [field: string]: unknown;
}

/** A directive (a group of actions or orderable items) with the concepts that were selected for the user. */
export interface DirectiveEntry {
  directiveCode: string;
  directiveName: string;
  localDirectiveName?: LocalNameList;
  selectedConcepts?: Concept[];
  /** "M": several concepts may be chosen at once; "S": one. */
  CEselectionOption?: string;
  initiateCollaborationChannel?: string;
  launchClinicalNoteOnSelect?: string;
  picklistGroupCode?: string;
  picklistGroupName?: string;
  picklistGroupSeqNo?: Key;
  localPicklistGroupName?: LocalNameList;
  directiveControls?: DirectiveControls;
  referralRelated?: unknown;
  referralTarget?: unknown;
  integrateHis?: unknown;
  integrateHisType?: unknown;
  isPrescription?: unknown;
}

export interface FacilityCatalogue {
  facilityId: Key;
  list: DirectiveEntry[];
  otherContent?: DirectiveEntry[];
}

export interface EntityCatalogue {
  entityId: string;
  catalogs: FacilityCatalogue[];
}

/** The user's catalogue: all of it when `updatedOn` is empty, else the facility catalogues changed since. */
export const getUserCatalogs = centralCall<
  { updatedOn: string; entities: string[]; app: 'E' },
  EntityCatalogue[]
>(undefined, 'api/catalogs/getUserCatalogs', { locale: false });
