import dayjs from 'dayjs';
import { patientOf, readAppointment } from '../../../core/records/appointment';
import type { Coded, PatientInfo } from '../../../core/records/patient';
import type { PatientQuery } from '../../../core/records/patient-calls';
import type { Params } from '../../../core/state/types';
import type { AgeUnit, Birth } from '../../../core/texts/birth-date';
import { mobileOf } from '../../../core/texts/contact';
import { ageOf } from '../../../core/texts/dates';
import type { PincodeRow, Title } from '../registration-calls';
import { categoryOf } from './identifiers';
import { languageOf, type NameLanguage, type NamePart, type Names } from './names';

/** What the form holds of a patient. */
export interface Signup extends Birth {
  prefix: Title;
  names: Names;
  gender?: string | null;
  mobileNo: string;
  email: string;
  citizen: 'Y' | 'N';
  /** Of people who are no citizens: "W" lives and works here, "V" visits. */
  citizenType?: 'W' | 'V';
  /** The type of identifier, and its number. */
  alter: Coded;
  addr1: string;
  addr2: string;
  addr3: string;
  addr4: string;
  /** `desc` is the pincode, `code` its id in the facility's list. */
  pincode: Coded;
  /** What the pincode was found to have. */
  towns: readonly PincodeRow[];
  town: Coded;
  city: Coded;
  state: Coded;
  nationality: Coded;
  kinName: string;
  kinRelation: Coded;
  orgName: string;
  orgEmpId: string;
}

export const noCode = (): Coded => ({ code: '', desc: '' });

export const newSignup = (): Signup => ({
  prefix: noCode(),
  names: {},
  gender: 'M',
  dobType: 'D',
  dob: '',
  age: '',
  calendar: 'Y',
  mobileNo: '',
  email: '',
  citizen: 'Y',
  alter: noCode(),
  addr1: '',
  addr2: '',
  addr3: '',
  addr4: '',
  pincode: noCode(),
  towns: [],
  town: noCode(),
  city: noCode(),
  state: noCode(),
  nationality: noCode(),
  kinName: '',
  kinRelation: noCode(),
  orgName: '',
  orgEmpId: '',
});

/** Begins with what a search was for, and with what the patient's appointment says. */
export function signupFrom(
  search: PatientQuery | null | undefined,
  appointment: Params | undefined,
  languages: readonly NameLanguage[],
  ownCode: string,
): Signup {
  const { firstName = '', familyName = '', gender, dob = '', mobile } = search ?? {};
  const booked = patientOf(readAppointment(appointment ?? {}));
  return {
    ...newSignup(),
    names: namesIn({ fName: firstName, lName: familyName }, languages),
    // Whoever was searched for without a gender has none yet, which the form then asks for.
    gender: gender || booked.sex || (search ? null : 'M'),
    ...(dob || !booked.approxAge ? { dob } : ageFrom(booked.dob)),
    mobileNo: mobileOf(mobile || String(booked.mobile ?? ''), ownCode),
  };
}

/** An age as it was told, by now; that of a small child in months, as a year more or less is much. */
function ageFrom(dob?: string): Partial<Birth> {
  const age = dob ? ageOf(dob) : '';
  if (['1Y', '2Y'].includes(age))
    return { dobType: 'A', age: String(dayjs().diff(dob, 'month')), calendar: 'M' };
  return age ? { dobType: 'A', age: age.slice(0, -1), calendar: age.slice(-1) as AgeUnit } : {};
}

/** Shows what a patient's record holds. Codes stand for themselves until their lists have come. */
export function signupFromRecord(record: PatientInfo, languages: readonly NameLanguage[]): Signup {
  const { firstName = '', familyName = '', secondName = '', thirdName = '' } = record;
  const [identifier = record] = record.altIds ?? [];
  const coded = (code = '', desc = code) => ({ code, desc });
  return {
    ...newSignup(),
    prefix: coded(record.prefix ?? record.namePrefix),
    names: namesIn({ fName: firstName, lName: familyName, sName: secondName, tName: thirdName }, languages),
    gender: record.gender ?? record.sex,
    dob: record.dob ?? '',
    mobileNo: record.mobile ?? '',
    email: record.email ?? '',
    citizen: record.nationality ? 'N' : 'Y',
    citizenType: record.nationality ? categoryOf(identifier.altIdType) : undefined,
    alter: { code: identifier.altIdType ?? '', desc: identifier.altId ?? '' },
    addr1: record.address1 ?? '',
    addr2: record.address2 ?? '',
    addr3: record.address3 ?? '',
    addr4: record.address4 ?? '',
    // Only where no town is known, the record holds the pincode as it is written.
    pincode: record.town ? coded(record.pinCodeId, '') : { code: '', desc: record.pinCodeId ?? '' },
    town: coded(record.town, ''),
    city: coded(record.cityCode, record.city ?? record.cityCode),
    state: coded(record.state, ''),
    nationality: coded(record.nationality),
    kinName: record.kinName ?? '',
    kinRelation: record.kinRelation ?? noCode(),
    orgName: record.orgName ?? '',
    orgEmpId: record.orgEmpId ?? '',
  };
}

/** Puts names into the fields of the language that they are written in. */
function namesIn(names: Names, languages: readonly NameLanguage[]): Names {
  const written = Object.entries(names).filter(([, name]) => name);
  const language = languageOf(written.map(([, name]) => name).join(), languages);
  const isSecond = language?.nameControls.some(({ code }) => code.endsWith('R'));
  return Object.fromEntries(
    written.map(([part, name]) => [`${part}${isSecond ? 'R' : ''}` as NamePart, name]),
  );
}
