import type { Resource } from '../core/state/resource';
import type { Params } from '../core/state/types';

/** A page to open, with its parameters. */
export interface Opening {
  page: (typeof FUNCTIONS)[keyof typeof FUNCTIONS]['page'];
  params?: Params;
}

/** The pages behind the functions of the home screen. */
const FUNCTIONS = {
  QMOPVSTREG: { page: 'VisitRegister' },
  QMOPVSTREGBYAPT: { page: 'VisitRegister', params: { actionForApptWalkin: 'QMOPVSTREGBYAPT' } },
  CANCELVST: { page: 'VisitCancel' },
  QMOPMANQUEU: { page: 'ManageQueue' },
  QMOPMANAPT: { page: 'ManageAppointment' },
  QMAPPTBK: { page: 'BookAppointment' },
  OPBILLRECP: { page: 'OpBill' },
  RAISEORDRS: { page: 'RaiseOrder' },
  DIRECTSR: { page: 'RaiseOrder', params: { isDirectCH: true, from: 'HOME' } },
  QMMPREGPAT: { page: 'Register' },
  QMMPPATSRH: { page: 'Search', params: { edit: false } },
  EDITPAT: { page: 'Search', params: { edit: true } },
  OPBILLCNCL: { page: 'OpBillCancel' },
  OPDEPOSIT: { page: 'CreateDeposit' },
  CANCELDIRCHR: { page: 'DirectServiceCancel' },
  REFUND: { page: 'RefundAmount' },
  QMACROSSAPPT: { page: 'AcrossHospitalAppt' },
} as const satisfies Record<string, { page: string; params?: Params }>;

export function openingOf(functionCode: string): Opening | undefined {
  return Object.hasOwn(FUNCTIONS, functionCode)
    ? FUNCTIONS[functionCode as keyof typeof FUNCTIONS]
    : undefined;
}

type HandOff = Pick<Resource, 'activePage' | 'searchContent' | 'next'>;

/** The steps that one page may ask the root page to open. */
const STEPS = {
  SER: (from) => ({ page: 'Search', params: { next: from.next } }),
  REG: (from) => ({ page: 'Register', params: { search: from.searchContent, next: from.next } }),
  VIS: (from) => ({ page: 'VisitRegister', params: from.searchContent ?? {} }),
  BIL: (from) => ({ page: 'OpBill', params: from.searchContent ?? {} }),
  ORD: (from) => ({ page: 'RaiseOrder', params: from.searchContent ?? {} }),
  BAPT: (from) => ({ page: 'BookAppointment', params: from.searchContent ?? {} }),
  VISCAN: (from) => ({ page: 'VisitCancel', params: from.searchContent ?? {} }),
  DEP: (from) => ({ page: 'CreateDeposit', params: from.searchContent ?? {} }),
} satisfies Record<string, (from: HandOff) => Opening>;

export type Step = keyof typeof STEPS;

/** The home page opens every step; the diary and the appointment list leave these two to it. */
export const HOME_STEPS = Object.keys(STEPS) as Step[];
export const APPOINTMENT_STEPS = HOME_STEPS.filter((step) => step !== 'VISCAN' && step !== 'DEP');

/** Takes a pending hand-off that the asking root page opens, and clears it, so that it opens once. */
export function takeHandOff(from: HandOff, steps: readonly Step[] = HOME_STEPS): Opening | undefined {
  const step = steps.find((code) => code === from.activePage);
  if (!step) return undefined;
  const opening = STEPS[step](from);
  clearHandOff(from);
  return opening;
}

export function clearHandOff(from: HandOff): void {
  from.activePage = null;
  from.searchContent = null;
  from.next = null;
}
