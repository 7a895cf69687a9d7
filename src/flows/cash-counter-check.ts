import { Injectable, inject } from '@angular/core';
import { Opener } from '../app/pages';
import { Dialogs } from '../core/screen/dialogs';
import { GeneralService } from '../core/state/general-service';
import { Resource } from '../core/state/resource';
import type { LabelKey } from '../core/texts/labels';
import { log } from '../platform/log';

/** The user's login to a cash counter of the selected facility, for every page that charges or pays. */
@Injectable({ providedIn: 'root' })
export class CashCounterCheck {
  private readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private asking?: Promise<boolean>;
  /** The user looks at the tiles: over other work the login never opens by itself. */
  private atHome = false;
  private isDue = false;

  /** True until it is known how the user stands. */
  busy = false;

  /**
   * Loads how the user stands, and offers the login at the home page when there is none, once it is known whether they
   * may work here.
   */
  async run(located?: Promise<void>): Promise<void> {
    const facility = this.resource.selectedFacility;
    this.busy = true;
    this.isDue = false;
    await this.refresh();
    if (facility !== this.resource.selectedFacility) return;
    this.busy = false;
    await located;
    if (facility !== this.resource.selectedFacility) return;
    this.isDue = this.needsLogin;
    await this.offerWhenDue();
  }

  /** The same when the user asks for it: they see that it loads, and hear of trouble. */
  async runForUser(): Promise<void> {
    if ((await this.load()) && this.needsLogin) await this.login();
  }

  /** The user has come to the tiles, or leaves them. */
  async home(here: boolean): Promise<void> {
    this.atHome = here;
    await this.offerWhenDue();
  }

  /** For an action that needs a login: asks for it where there is none, and tells whether the action may go on. */
  async require(): Promise<boolean> {
    const isOpen = () => this.resource.cashCounter?.state === 'active';
    // Of any other state, the phone may not have heard the last.
    if (!isOpen() && !(await this.load())) return false;
    return isOpen() || this.login('This_action_requires_cc_login_home');
  }

  /**
   * After money was refused: whose counter was closed elsewhere logs in again. Who never had one reads why first, as the
   * reason may be another.
   */
  async reopen(refusal?: string): Promise<'again' | 'told' | undefined> {
    const wasOpen = this.resource.cashCounter?.state === 'active';
    if (!(await this.refresh()) || !this.resource.allow || !this.needsLogin) return undefined;
    if (wasOpen) return (await this.login('cash_counter_closed_home')) ? 'again' : undefined;
    const { resource, dialogs } = this;
    const logsIn = await dialogs.ask({
      title: resource.label('Error_alert_head_resErr'),
      message: refusal || resource.label('something_went_wrong_resErr'),
      buttons: [
        { text: resource.label('Error_ok_buton_resErr'), value: false, cancel: true },
        { text: resource.label('log_in_to_counter_cc'), value: true },
      ],
    });
    return logsIn && (await this.login()) ? 'again' : 'told';
  }

  private get needsLogin(): boolean {
    const state = this.resource.cashCounter?.state;
    return !!state && state !== 'active';
  }

  private async offerWhenDue(): Promise<void> {
    if (!this.isDue || !this.atHome || !this.resource.allow || this.opener.isOpening) return;
    if (document.querySelector('ion-alert, ion-modal, ion-popover')) return;
    this.isDue = false;
    await this.login();
  }

  /** Loads how the user stands, without a word; false when that could not be had. */
  async refresh(): Promise<boolean> {
    try {
      await this.generalService.getCashCountersForUser();
      return true;
    } catch (failure) {
      log('The cash counters could not be loaded', failure);
      return false;
    }
  }

  private async load(): Promise<boolean> {
    const loaded = this.generalService.getCashCountersForUser().then(() => true);
    try {
      return (await this.dialogs.during(this.resource.label('show_loading_msg'), loaded)) ?? false;
    } catch (failure) {
      this.resource.showError(failure);
      return false;
    }
  }

  /** Opens the login, once however many ask for it. */
  private login(reason?: LabelKey): Promise<boolean> {
    this.asking ??= this.ask(reason).finally(() => (this.asking = undefined));
    return this.asking;
  }

  private async ask(reason?: LabelKey): Promise<boolean> {
    this.isDue = false;
    const result = await this.opener.modal('SelectCashCounter', { reason });
    if (result?.s !== 'S') return false;
    // The next action that needs the login loads them then.
    if (!(await this.refresh())) this.resource.cashCounter = undefined;
    return true;
  }
}
