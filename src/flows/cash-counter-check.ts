import { Injectable, inject } from '@angular/core';
import { Dialogs } from '../core/screen/dialogs';
import { GeneralService } from '../core/state/general-service';
import type { LabelKey } from '../core/texts/labels';
import { Resource } from '../core/state/resource';
import { log } from '../platform/log';
import { Opener } from '../app/pages';

/** The user's login to a cash counter of the selected facility, for every page that charges or pays. */
@Injectable({ providedIn: 'root' })
export class CashCounterCheck {
  private readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private asking?: Promise<boolean>;

  /** Loads how the user stands, and offers the login when there is none. */
  async run(): Promise<void> {
    try {
      await this.generalService.getCashCountersForUser();
    } catch (failure) {
      return log('The cash counters could not be loaded', failure);
    }
    await this.offer();
  }

  /** The same when the user asks for it: he sees that it loads, and hears of trouble. */
  async runForUser(): Promise<void> {
    if (await this.load()) await this.offer();
  }

  /** For an action that needs a login: asks for it where there is none, and tells whether the action may go on. */
  async require(): Promise<boolean> {
    if (!this.resource.cashCounter && !(await this.load())) return false;
    return this.resource.cashCounter?.state === 'active' || this.login('This_action_requires_cc_login_home');
  }

  private async load(): Promise<boolean> {
    const done = await this.dialogs.busy(this.resource.label('show_loading_msg'));
    try {
      await this.generalService.getCashCountersForUser();
      return true;
    } catch (failure) {
      this.resource.showError(failure);
      return false;
    } finally {
      await done();
    }
  }

  private async offer(): Promise<void> {
    const state = this.resource.cashCounter?.state;
    if (state && state !== 'active') await this.login();
  }

  /** Opens the login, once however many ask for it. */
  private login(reason?: LabelKey): Promise<boolean> {
    this.asking ??= this.ask(reason).finally(() => (this.asking = undefined));
    return this.asking;
  }

  private async ask(reason?: LabelKey): Promise<boolean> {
    const result = await this.opener.modal<{ s: 'S' }>('SelectCashCounter', { reason });
    if (result?.s !== 'S') return false;
    try {
      await this.generalService.getCashCountersForUser();
    } catch (failure) {
      log('The cash counters could not be loaded', failure);
      // The next action that needs the login loads them then.
      this.resource.cashCounter = undefined;
    }
    return true;
  }
}
