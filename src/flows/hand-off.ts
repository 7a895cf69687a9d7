import { Injectable, inject } from '@angular/core';
import type { IonNav } from '@ionic/angular/ion-nav';
import { Opener, type Opening, type PageParams } from '../app/pages';
import { Resource } from '../core/state/resource';
import type { NextStep, Params, Step } from '../core/state/types';
import { CashCounterCheck } from './cash-counter-check';

/** The pages behind the functions of the home screen. */
const FUNCTIONS: Record<string, Opening> = {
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
};

type StepEntry = Opening & { code: string };

/** The page of each step, and the function that it is a way to. */
const STEPS = {
  SER: { page: 'Search', code: 'QMMPPATSRH' },
  REG: { page: 'Register', code: 'QMMPREGPAT' },
  VIS: { page: 'VisitRegister', code: 'QMOPVSTREG' },
  BIL: { page: 'OpBill', code: 'OPBILLRECP' },
  ORD: { page: 'RaiseOrder', code: 'RAISEORDRS' },
  DIR: { page: 'RaiseOrder', code: 'DIRECTSR', params: { isDirectCH: true } },
  VISCAN: { page: 'VisitCancel', code: 'CANCELVST' },
  DEP: { page: 'CreateDeposit', code: 'OPDEPOSIT' },
  BAPT: { page: 'BookAppointment', code: 'QMAPPTBK' },
  ACR: { page: 'AcrossHospitalAppt', code: 'QMACROSSAPPT' },
  REF: { page: 'RefundAmount', code: 'REFUND' },
} as const satisfies Record<Step, StepEntry>;

/** What a step is handed: the parameters of its page; for a new patient what the search was for. */
export type StepContent<Name extends Step> = Name extends 'REG'
  ? PageParams<'Register'>['search']
  : PageParams<(typeof STEPS)[Name]['page']>;

/** A step with what it needs. */
export type Handing = { [Name in Step]: { step: Name; content: StepContent<Name> } }[Step];

/** Opens functions, from their tiles or because another page hands over to them: the one gate to all of them. */
@Injectable({ providedIn: 'root' })
export class HandOff {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly cashCounterCheck = inject(CashCounterCheck);

  /** Opens a step in the place of the pages that led to it: the way back is to the tab's first one. */
  async over<Name extends Step>(
    nav: IonNav,
    step: Name,
    content: StepContent<Name> | null = null,
    next: NextStep | null = null,
  ): Promise<void> {
    const { page, code, params: usual }: StepEntry = STEPS[step];
    const params: Params = step === 'REG' ? { search: content } : { ...usual, ...content };
    if (next) params['next'] = next;
    if (await this.mayOpen(code)) await this.opener.pushAboveFirst(nav, page, params as never);
  }

  /** Opens a step for one row of a list, to which the way back leads. */
  async above<Name extends Exclude<Step, 'REG'>>(
    nav: IonNav,
    step: Name,
    content: StepContent<Name>,
  ): Promise<void> {
    const { page, code, params }: StepEntry = STEPS[step];
    if (await this.mayOpen(code)) await this.opener.push(nav, page, { ...params, ...content } as never);
  }

  /** What a step is called, in the user's language; nothing when the user lacks its function. */
  titleOf(step: Step): string | undefined {
    return this.resource.getTitle(STEPS[step].code);
  }

  /** Opens a function of the home screen. */
  async open(nav: IonNav, code: string): Promise<void> {
    if (!code || !(await this.mayOpen(code))) return;
    const opening = Object.hasOwn(FUNCTIONS, code) ? FUNCTIONS[code] : undefined;
    if (opening) await this.opener.push(nav, opening.page, opening.params);
    else this.resource.showError(this.resource.label('N_A_home'));
  }

  /** Asks for the cash-counter login where a function needs it. */
  private async mayOpen(code: string): Promise<boolean> {
    const held = this.resource.allowedDirectives.find((concept) => concept.concept_id === code);
    const needsLogin = held?.concept_controls?.prerequisites?.requireCashCounterLogin;
    return !needsLogin || this.cashCounterCheck.require();
  }
}
