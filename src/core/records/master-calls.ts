import { repositoryCall } from '../server/call';
import type { Key } from '../state/types';

export interface Clinic {
  clinicCode: string;
  clinicName: string;
  specialityCode: string;
}

export interface Speciality {
  LONG_DESC: string;
}

export interface Practitioner {
  practitionerId: string;
  practitionerName: string;
}

export interface Service {
  serviceCode: string;
  serviceName: string;
}

export interface VisitType {
  visitTypeCode: string;
  visitTypeName: string;
}

export interface BillingGroup {
  billingGroupCode: string;
  billingGroupName: string;
}

export interface ContactReason {
  CONTACT_REASON_CODE: string;
  CONTACT_REASON: string;
}

/** A reason out of one of the facility's lists. */
export interface MasterReason {
  code: string;
  value: string;
}

/** What the clinic picker hands back: the choices that were made. */
export interface ClinicPickRecord {
  /** Left by the close button. */
  close?: true;
  clinic?: Clinic;
  practitioner?: Practitioner;
  service?: Service;
  type?: VisitType;
  billing?: BillingGroup;
  visitReasons?: MasterReason;
}

export const listClinics = repositoryCall<{ facilityId?: Key }, Clinic[]>('method_masters', '/listClinics', {
  named: true,
});

export const listSpecialities = repositoryCall<{ facilityId?: Key }, Speciality[]>(
  'method_masters',
  '/listSpeciality',
  { named: true },
);

/** Who works in a clinic, and what it offers. */
export interface ClinicLists {
  practitioners?: Practitioner[];
  services?: Service[];
  visitTypes?: VisitType[];
}

export const getClinicLists = repositoryCall<
  { facilityId?: Key; clinicCode?: string; patientId?: Key },
  ClinicLists
>('method_masters', '/getClinicMasterLists');

/** Who pays: cash and non-billing groups, insurers, or other groups. */
export type PayerType = 'C' | 'X' | 'R';

export const listBillingGroups = repositoryCall<
  { facilityId?: Key; clinicCode?: string; payerType?: PayerType },
  BillingGroup[]
>('method_masters', '/listBillingGroups');

export const listContactReasons = repositoryCall<{ master: string }, ContactReason[]>(
  'method_masters',
  '/getReasonMasters',
);

/** The lists of reasons that a facility keeps. */
export type ReasonList =
  | 'visitCreateReason'
  | 'cancelVisitReason'
  | 'cancelApptReason'
  | 'cancelOrderReason'
  | 'cancelBillReason'
  | 'discountReason';

/** Texts by code, or such texts by language. */
export type ReasonTexts = Record<string, string | Record<string, string>>;

export const getReasons = repositoryCall<{ master: ReasonList }, ReasonTexts>(
  'method_masters',
  '/getMasters',
);

/** The same out of the repository that all hospitals share. */
export const getCommonReasons: typeof getReasons = { ...getReasons, common: true };

/** The reasons of a list, in the current language or another one where the facility keeps them by language. */
export function reasonsOf(texts: ReasonTexts = {}, lang = ''): MasterReason[] {
  const languages = Object.entries(texts).filter(([, value]) => typeof value === 'object');
  const inLanguage = languages.find(([language]) => language === lang) ?? languages[0];
  return Object.entries(inLanguage?.[1] ?? texts).map(([code, value]) => ({ code, value: String(value) }));
}

/** A bank that draws cheques. */
export interface Bank {
  bankCode: string;
  /** The bank and its branch, joined by "-". */
  bankName: string;
}

/** The names of the banks, by code. */
export const getBanks = repositoryCall<object, Record<string, string>>('method_masters', '/getMasters', {
  fixed: { master: 'banks' },
});

/** A kind of paper that patients bring. */
export interface DocumentType {
  DOC_TYPE: string;
  LONG_DESC: string;
}

export const getDocumentTypes = repositoryCall<object, DocumentType[]>(
  'method_masters',
  '/getDocumentTypes',
  { method: 'GET', locale: false, list: true },
);
