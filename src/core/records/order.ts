import type { DirectiveControls } from '../catalogue/catalogue-calls';
import type { FormContent, TopicOutcome } from '../forms/form-record';
import type { Concept, LocalNameList } from '../state/types';
import type { Amount } from '../texts/money';
import type { EarlierOrder, OrderPriority } from './order-calls';

/** Something that can be ordered: as the catalogue has it, and what becomes of it on the way to its order. */
export interface OrderConcept extends Concept {
  id: string;
  /** Its form, where it has one. */
  noteContent?: FormContent;
  /** true or "Y": its form must be filled. */
  noteMandatory?: boolean | string;
  validityRules?: {
    /** "Y": only so many may be ordered in one visit. */
    restrictEventsEncounter?: string;
    restrictEventsCount?: number;
  };

  selected?: boolean;
  flagType?: OrderPriority;
  /** Urgent, where a switch says so. */
  priority?: boolean;
  /** What came of its form. */
  tOutcome?: TopicOutcome[];
  /** The estimated part of the patient. */
  netAmount?: Amount;
  /** The latest earlier order of the same. */
  old?: EarlierOrder;
  /** Nobody knows whether the same was ordered before. */
  isUnchecked?: boolean;
}

/** A kind of orders with some of what it offers. */
export interface OrderDirective {
  directiveCode: string;
  name: string;
  localName?: LocalNameList | string | null;
  /** "Y": what has a form opens it as soon as it is chosen. */
  launchClinicalNotesOnSelect?: string;
  /** Several can be ordered at once; else the last one counts. */
  allowMultiple: boolean;
  directiveControls: OrderControls;
  concepts: OrderConcept[];
}

export interface OrderControls extends DirectiveControls {
  /** "Y": what is chosen must be in stock. */
  checkForQuantity?: string;
  /** "Y": earlier orders of the same are looked for. */
  duplicateCheck?: string;
  /** "Y": its orders have start dates of their own. */
  isPrescription?: string;
  /** "Y": answers may be copied from an earlier form. */
  copyNoteFromHistory?: string;
}
