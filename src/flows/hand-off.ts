import { Injectable, inject } from '@angular/core';
import type { IonNav } from '@ionic/angular/ion-nav';
import { Opener, type Opening, type PageParams } from '../app/pages';
import { FUNCTIONS, isFunction, type FunctionCode, type StepPage } from '../core/state/functions';
import { Resource } from '../core/state/resource';
import type { NextStep, Params, Step } from '../core/state/types';
import { CashCounterCheck } from './cash-counter-check';

/** The compiler holds that each function fits its page. */
const OPENINGS: Record<FunctionCode, Opening & { step?: Step; movesMoney?: true }> = FUNCTIONS;

const codeOf = (step: Step) =>
  Object.keys(OPENINGS).find((code) => OPENINGS[code as FunctionCode].step === step) as FunctionCode;

/** What a step is handed: the parameters of its page; for a new patient what the search was for. */
export type StepContent<Name extends Step> = Name extends 'REG'
  ? PageParams<'Register'>['search']
  : PageParams<StepPage<Name>>;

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
    const code = codeOf(step);
    const { page, params: usual } = OPENINGS[code];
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
    const code = codeOf(step);
    const { page, params } = OPENINGS[code];
    if (await this.mayOpen(code)) await this.opener.push(nav, page, { ...params, ...content } as never);
  }

  titleOf(step: Step): string {
    return this.resource.titleOf(codeOf(step));
  }

  /** Opens a function of the home screen. */
  async open(nav: IonNav, code: string): Promise<void> {
    if (!code || !(await this.mayOpen(code))) return;
    if (isFunction(code)) await this.opener.push(nav, OPENINGS[code].page, OPENINGS[code].params as never);
    else this.resource.showError(this.resource.label('N_A_home'));
  }

  /** Asks for the cash-counter login where a function needs it: the user's own tile says so, if they have one. */
  private async mayOpen(code: string): Promise<boolean> {
    const { resource } = this;
    if (!resource.allow) {
      resource.showError(resource.label(resource.isLocating ? 'locating_block' : 'not_at_this_place_block'));
      return false;
    }
    const held = resource.allowedDirectives.find((concept) => concept.concept_id === code);
    const needsLogin = held
      ? held.concept_controls?.prerequisites?.requireCashCounterLogin
      : isFunction(code) && OPENINGS[code].movesMoney;
    return !needsLogin || this.cashCounterCheck.require();
  }
}
