import type { AltId, Demographics, PatientInfo } from '../../../core/records/patient';
import { birthOf } from '../../../core/texts/birth-date';
import { recordNames } from './names';
import type { Signup } from './signup';

export interface BodyOptions {
  /** The facility takes identifiers as a list. */
  idsAsList: boolean;
  now?: Date;
}

const ids = ({ alter: { code: altIdType, desc: altId } }: Signup, asList: boolean) => {
  if (!altIdType || !altId) return {};
  return asList ? { altIds: [{ altIdType, altId }] } : { altIdType, altId };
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

/** Everything that a record may hold, with what takes it out again. */
const BLANKS: Required<Demographics> = {
  firstName: '',
  familyName: '',
  secondName: '',
  thirdName: '',
  prefix: '',
  gender: '',
  dob: '',
  approxAge: '',
  mobile: '',
  email: '',
  altIds: [],
  altIdType: '',
  altId: '',
  address1: '',
  address2: '',
  address3: '',
  address4: '',
  pinCodeId: '',
  town: '',
  city: '',
  state: '',
  nationality: '',
  kinName: '',
  kinRelation: { code: '', desc: '' },
  orgName: '',
  orgEmpId: '',
};

/** What changes a known patient's record: nothing that neither stood there nor was typed, so that no blank gets in. */
export function changedRecord(
  signup: Signup,
  before: Signup,
  { approxAge, altIds = [] }: Pick<PatientInfo, 'approxAge' | 'altIds'>,
  options: BodyOptions,
): Demographics {
  const typed = newRecord(signup, options);
  const held = newRecord(before, options);
  const changes = Object.fromEntries(
    (Object.keys(BLANKS) as (keyof Demographics)[]).flatMap((key) => {
      if (!isBlank(typed[key])) return [[key, typed[key]]];
      return isBlank(held[key]) ? [] : [[key, BLANKS[key]]];
    }),
  );
  // The form shows the first identifier; the others stay.
  if (changes['altIds']) changes['altIds'] = [...(changes['altIds'] as AltId[]), ...altIds.slice(1)];
  // A date that was reckoned from an age stays one until another is chosen.
  const isExactNow = approxAge && !typed.approxAge && typed.dob !== held.dob;
  return isExactNow ? { ...changes, approxAge: '' } : changes;
}

function isBlank(value: Demographics[keyof Demographics]): boolean {
  if (Array.isArray(value)) return !value.length;
  return typeof value === 'object' ? !value.code : !value;
}
