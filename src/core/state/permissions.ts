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

/** What other screens offer only to users who hold an option, each with the option's code. */
export const OPTIONS = {
  allowCancelBill: 'CANCELB',
  allowCancelReceipt: 'CANCELRCPT',
  allowCancelAppt: 'CANCELAPPT',
  allowReschedule: 'RESCHEDULEAPPT',
  allowNewPatientWhileBookAppt: 'ALLOWNEWPATBKAPPT',
} as const;

export function allowedBy(options: readonly string[]): Record<keyof typeof OPTIONS, boolean> {
  return Object.fromEntries(
    Object.entries(OPTIONS).map(([flag, code]) => [flag, options.includes(code)]),
  ) as Record<keyof typeof OPTIONS, boolean>;
}
