import type { LabelKey } from '../texts/labels';

interface FunctionEntry {
  /** The page behind it, by its name in `src/app/pages.ts`, and what that is opened with. */
  page: string;
  params?: object;
  /** The step by which other pages hand over to it. */
  step?: string;
  /** Takes or gives money: without a tile that says otherwise, it needs a cash counter. */
  movesMoney?: true;
  /** The flag in `resource.permission` that says whether the user holds it. */
  right?: string;
  /** Registered by the home page. */
  icon: string;
  /** What it is called for users who lack it; others read the name in their catalogue. */
  title: LabelKey;
}

/** All that a user may do from the home screen, by the codes of their catalogue. */
export const FUNCTIONS = {
  QMMPPATSRH: {
    page: 'Search',
    step: 'SER',
    right: 'findPat',
    icon: 'search-outline',
    title: 'find_patient_fn',
  },
  QMMPREGPAT: {
    page: 'Register',
    step: 'REG',
    right: 'regPat',
    icon: 'person-add-outline',
    title: 'register_new_patient_sR',
  },
  EDITPAT: {
    page: 'Search',
    params: { edit: true },
    right: 'editPat',
    icon: 'create-outline',
    title: 'Edit_patient_fMore',
  },
  QMAPPTBK: {
    page: 'BookAppointment',
    step: 'BAPT',
    right: 'bookApt',
    icon: 'calendar-number-outline',
    title: 'book_bappt',
  },
  QMOPMANAPT: { page: 'ManageAppointment', icon: 'calendar-outline', title: 'appointments_fn' },
  QMACROSSAPPT: {
    page: 'AcrossHospitalAppt',
    step: 'ACR',
    icon: 'business-outline',
    title: 'appointments_referrals_fn',
  },
  QMOPVSTREG: {
    page: 'VisitRegister',
    step: 'VIS',
    right: 'regVisit',
    icon: 'walk-outline',
    title: 'new_visit_mQuq',
  },
  QMOPVSTREGBYAPT: {
    page: 'VisitRegister',
    params: { actionForApptWalkin: 'QMOPVSTREGBYAPT' },
    right: 'apptVst',
    icon: 'enter-outline',
    title: 'new_visit_mQuq',
  },
  CANCELVST: {
    page: 'VisitCancel',
    step: 'VISCAN',
    right: 'canVisit',
    icon: 'close-circle-outline',
    title: 'cancel_visit_mQuq',
  },
  QMOPMANQUEU: { page: 'ManageQueue', icon: 'people-outline', title: 'queue_fn' },
  RAISEORDRS: {
    page: 'RaiseOrder',
    step: 'ORD',
    right: 'placeOrder',
    icon: 'flask-outline',
    title: 'raise_order_button_vReg',
  },
  DIRECTSR: {
    page: 'RaiseOrder',
    params: { isDirectCH: true },
    step: 'DIR',
    right: 'directCharges',
    icon: 'pricetag-outline',
    title: 'direct_services_fn',
  },
  CANCELDIRCHR: {
    page: 'DirectServiceCancel',
    step: 'DIRCAN',
    icon: 'backspace-outline',
    title: 'cancel_direct_services_fn',
  },
  OPBILLRECP: {
    page: 'OpBill',
    step: 'BIL',
    movesMoney: true,
    right: 'opBill',
    icon: 'receipt-outline',
    title: 'op_bill_mQuq',
  },
  OPBILLCNCL: {
    page: 'OpBillCancel',
    movesMoney: true,
    right: 'opBillCancel',
    icon: 'close-circle-outline',
    title: 'cancel_bill_fMore',
  },
  OPDEPOSIT: {
    page: 'CreateDeposit',
    step: 'DEP',
    movesMoney: true,
    right: 'deposit',
    icon: 'wallet-outline',
    title: 'take_deposit_cDep',
  },
  REFUND: {
    page: 'RefundAmount',
    step: 'REF',
    movesMoney: true,
    right: 'refund',
    icon: 'arrow-undo-outline',
    title: 'refund_fn',
  },
} as const satisfies Record<string, FunctionEntry>;

type Functions = typeof FUNCTIONS;
export type FunctionCode = keyof Functions;

/** What a field says over all functions that have it. */
type Said<Field extends string> = {
  [Code in FunctionCode]: Functions[Code] extends Record<Field, infer Value> ? Value : never;
}[FunctionCode];

/** A function that one page may hand over to. */
export type Step = Said<'step'>;
export type Right = Said<'right'>;

/** The page of a step. */
export type StepPage<Name extends Step> = {
  [Code in FunctionCode]: Functions[Code] extends { step: Name; page: infer Page } ? Page : never;
}[FunctionCode];

/** The catalogue may hold functions that this app doesn't know. */
export const isFunction = (code: string): code is FunctionCode => Object.hasOwn(FUNCTIONS, code);
