import type { HomeConcept } from './types';

/** What a user may do, each with the function code that stands for it. */
const CODES = {
  findPat: 'QMMPPATSRH',
  regPat: 'QMMPREGPAT',
  bookApt: 'QMAPPTBK',
  regVisit: 'QMOPVSTREG',
  canVisit: 'CANCELVST',
  placeOrder: 'RAISEORDRS',
  opBill: 'OPBILLRECP',
  opBillCancel: 'OPBILLCNCL',
  deposit: 'OPDEPOSIT',
  editPat: 'EDITPAT',
  directCharges: 'DIRECTSR',
  refund: 'REFUND',
  apptVst: 'QMOPVSTREGBYAPT',
} as const;

export type Permissions = Record<keyof typeof CODES, boolean>;

export function permissionsOf(concepts: readonly Pick<HomeConcept, 'concept_id'>[]): Permissions {
  const held = new Set(concepts.map((concept) => concept.concept_id));
  return Object.fromEntries(
    Object.entries(CODES).map(([flag, code]) => [flag, held.has(code)]),
  ) as Permissions;
}

export const noPermissions = () => permissionsOf([]);
