import type { Step } from './functions';

export type { Step };

/** A key comes as a number from one server and as a text from another; see `sameKey`. */
export type Key = string | number;

/** A name in several languages, as the servers keep it. */
export interface LocalName {
  locale: string;
  name: string;
}
export type LocalNameList = LocalName[];

export interface Facility {
  fId: Key;
  name: string;
  facilityLocalName?: { names?: LocalNameList | string };
  /** The facility has a card terminal. */
  pos?: boolean;
  /** Latitude and longitude, joined by a comma. */
  geolocation?: string;
  geoRadius?: number;
  /** "km", anything else means metres. */
  geoRadiusUom?: string;
  /** The signed-in user's teams there, with their own settings in each. */
  teams?: {
    teamId?: Key;
    teamName?: string;
    teamUserSettings?: Partial<TeamControls>;
  }[];
}

export interface Team {
  teamId: Key;
  name: string;
}

export interface UserControls {
  geoRestriction?: string;
  allowViewMessage?: string;
  taskListAppl?: string;
}

/** One field for a part of a patient's name, as a facility wants it. */
export interface NameControl {
  /** The part of the name. */
  code: string;
  desc: string;
  maxLength?: number;
  mandatory?: boolean;
  /** Says that the part is missing. */
  errMsg?: string;
}

/** One language and its label texts. */
export interface LabelSet {
  localeId: string;
  labels: Record<string, string>;
  default?: boolean;
  version?: string | number;
  nativeName?: string;
}

/** One concept of the user's catalogue, as the server sends it and the phone keeps it. */
export interface Concept {
  id?: string;
  label?: string;
  localLabel?: LocalNameList;
  prerequisites?: { requireCashCounterLogin?: boolean };
  [field: string]: unknown;
}

/** A concept that the home page shows as a tile. */
export interface HomeConcept {
  concept_id: string;
  concept_name: string;
  concept_controls?: Concept;
  directive_id: string;
  directive_name: string;
  localDirectiveName?: string | null;
  localLabel?: string | null;
  localPicklistGroupName?: string | null;
}

export interface CashCounterRow {
  cashCounterCode: Key;
  cashCounterName: string;
  LoginBy?: Key | null;
  loginDateTime?: string | null;
}

export interface CashCounter {
  state: 'active' | 'select' | 'no-select' | 'no-user';
  counterName?: string;
  users: CashCounterRow[];
}

/** What somebody may do in a team. */
export interface TeamControls {
  teamHead: 'Y' | 'N';
  assignPractForNurseShift: 'Y' | 'N';
}

/** Somebody in one of the teams of the user's facilities. */
export interface TeamMember {
  teamId: Key;
  personId: Key;
  practitionerName: string;
  teamHead?: string;
  imageUrl?: string;
  mobile?: string;
  controls?: TeamControls;
}

/** A text that is written often: how it is listed, and what it says. */
export interface Phrase {
  txt: string;
  value: string;
}

/** A screen that the user may choose as the first one after signing in. */
export interface StartScreen {
  code: string;
  name: string;
}

/** The step that a page asks for after the next one, with what it needs. */
export interface NextStep {
  step: Step;
  scope?: { aptData?: Params; [field: string]: unknown };
}

export type Params = Record<string, unknown>;
