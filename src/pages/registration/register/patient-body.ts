import type { AltId, Coded, Demographics, PatientInfo } from '../../../core/records/patient';
import { birthOf } from '../../../core/texts/birth-date';
import { recordNames } from './names';
import { noCode, type Signup } from './signup';

export interface BodyOptions {
  /** The facility takes identifiers as a list. */
  idsAsList: boolean;
  now?: Date;
}

/** An identifier counts with its type and its number. */
const idOf = ({ alter: { code: altIdType, desc: altId } }: Signup): AltId | undefined =>
  altIdType && altId ? { altIdType, altId } : undefined;

const ids = (signup: Signup, asList: boolean) => {
  const id = idOf(signup);
  return id && asList ? { altIds: [id] } : id;
};

const address = (signup: Signup) =>
  signup.citizen === 'Y'
    ? {
        state: signup.state.code,
        city: signup.city.code,
        pinCodeId: signup.town.code ? signup.pincode.code : signup.pincode.desc,
        town: signup.town.code || undefined,
      }
    : {
        address3: signup.addr3,
        address4: signup.addr4,
        nationality: signup.nationality.code,
      };

const birth = ({ dobType, dob, age, calendar }: Signup, now?: Date) =>
  dobType === 'A' ? { approxAge: 'Y', dob: birthOf(age, calendar, now) } : { dob };

/** What the form writes into the record of a new patient. */
export function newRecord(signup: Signup, { idsAsList, now }: BodyOptions): Demographics {
  return {
    ...recordNames(signup.names),
    gender: signup.gender ?? undefined,
    mobile: signup.mobileNo,
    address1: signup.addr1,
    address2: signup.addr2,
    ...address(signup),
    ...birth(signup, now),
    email: signup.email || undefined,
    prefix: signup.prefix.code || undefined,
    ...ids(signup, idsAsList),
    kinName: signup.kinName || undefined,
    kinRelation: signup.kinRelation,
    orgName: signup.orgName || undefined,
    orgEmpId: signup.orgEmpId || undefined,
  };
}

/** What belongs together: half of an address, or of a birth date, would be wrong beside the other half. */
const GROUPS: (keyof Demographics)[][] = [
  ['pinCodeId', 'town', 'city', 'state'],
  ['dob', 'approxAge'],
];

const SINGLE = [
  'firstName',
  'familyName',
  'secondName',
  'thirdName',
  'gender',
  'mobile',
  'email',
  'prefix',
  'address1',
  'address2',
  'address3',
  'address4',
  'nationality',
  'kinName',
  'kinRelation',
  'orgName',
  'orgEmpId',
] as const satisfies (keyof Demographics)[];

/** Sent also when empty: the servers want them. */
const ALWAYS: string[] = [
  'firstName',
  'familyName',
  'gender',
  'mobile',
  'address1',
  'address2',
  'kinRelation',
];
const ALWAYS_OF_CITIZENS = [...ALWAYS, 'state', 'city', 'pinCodeId'];
const ALWAYS_OF_OTHERS = [...ALWAYS, 'address3', 'address4', 'nationality'];
/** Sent only when they were changed. */
const ONLY_CHANGED: string[] = ['secondName', 'thirdName'];

/**
 * What changes a known patient's record: what differs from `before`, the form as it opened. All else goes out as the
 * record holds it `now`, so that what a colleague has changed meanwhile stays.
 */
export function changedRecord(
  signup: Signup,
  before: Signup,
  now: PatientInfo,
  options: BodyOptions,
): Demographics {
  const typed = newRecord(signup, options);
  const shown = newRecord(before, options);
  const held = heldBy(now);
  const isTouched = (key: keyof Demographics) => textOf(typed[key]) !== textOf(shown[key]);

  const entries = [...SINGLE.map((key) => [key]), ...GROUPS].flatMap((group) => {
    const source = group.some(isTouched) ? typed : held;
    return group.map((key) => [key, source[key]] as const);
  });
  const { nationality } = Object.fromEntries(entries);
  const always = nationality ? ALWAYS_OF_OTHERS : ALWAYS_OF_CITIZENS;
  const sent = entries.flatMap(([key, value]) => {
    if (ONLY_CHANGED.includes(key) && !isTouched(key)) return [];
    if (textOf(value)) return [[key, value]];
    // A city whose code nobody knows stays as it is.
    const isUnknown = key === 'city' && now.city && !now.cityCode;
    const isWanted = textOf(held[key]) || (always.includes(key) && !isUnknown);
    return isWanted ? [[key, key === 'kinRelation' ? noCode() : '']] : [];
  });
  return { ...Object.fromEntries(sent), ...changedIds(signup, before, now, options) };
}

/** A record as the server takes it back. */
const heldBy = (record: PatientInfo): Demographics => ({
  ...record,
  prefix: record.prefix ?? record.namePrefix,
  gender: record.gender ?? record.sex,
  city: record.cityCode,
});

/** The form shows the first identifier; the others stay. */
function changedIds(
  signup: Signup,
  before: Signup,
  now: PatientInfo,
  { idsAsList }: BodyOptions,
): Demographics {
  const { altIdType, altId } = now;
  const held = now.altIds?.length ? now.altIds : altId ? [{ altIdType, altId }] : [];
  const typed = idOf(signup);
  const isTouched = JSON.stringify(typed) !== JSON.stringify(idOf(before));
  const altIds = isTouched ? [...(typed ? [typed] : []), ...held.slice(1)] : held;
  if (!altIds.length && !held.length) return {};
  return idsAsList ? { altIds } : (altIds[0] ?? { altIdType: '', altId: '' });
}

/** An entry as it compares; the empty text where there is none. Servers send some texts as numbers. */
const textOf = (value: unknown): string => String((value as Coded | undefined)?.code ?? value ?? '');
