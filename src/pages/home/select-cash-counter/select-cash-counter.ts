import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Dialogs } from '../../../core/screen/dialogs';
import { closer } from '../../../core/screen/leaving';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { alertCircleOutline } from 'ionicons/icons';
import { loginCashCounter } from '../../../core/records/cash-counter';
import { LocalPicklistTranslatePipe } from '../../../core/texts/local-picklist-translate.pipe';
import type { LabelKey } from '../../../core/texts/labels';
import { Resource } from '../../../core/state/resource';
import { pageServer } from '../../../core/server/server';
import { CashCounterCheck } from '../../../flows/cash-counter-check';
import { FORM } from '../../../widgets/form';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';

addIcons({ alertCircleOutline });

/** Logs the user in to a cash counter of the selected facility. */
@Component({
  selector: 'page-select-cash-counter',
  imports: [PAGE, FORM, LocalPicklistTranslatePipe, IonRadio, IonRadioGroup, ModalHeader],
  templateUrl: './select-cash-counter.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './select-cash-counter.css',
})
export class SelectCashCounter {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly cashCounter = inject(CashCounterCheck);
  private readonly dialogs = inject(Dialogs);

  readonly close = closer<{ s: 'S' }>();

  /** Why the login is asked for, when an action of the user was the cause. */
  reason?: LabelKey;
  protected cashCounterCode = '';
  protected balance = '';

  ionViewDidEnter(): void {
    if (this.reason) this.resource.showError(this.resource.label(this.reason));
  }

  protected async loginCashCounter(): Promise<void> {
    const { cashCounterCode, balance: openingBalance } = this;
    const { facilityId } = this.resource;
    if (!facilityId || !cashCounterCode || !openingBalance) return;
    const body = { facilityId, cashCounterCode, openingBalance };
    const saved = await this.server.save(loginCashCounter, body, { tell: 'log' });
    if (saved.end === 'running') return;
    if (saved.end === 'done' || (await this.isLoggedIn())) await this.close({ s: 'S' });
    else this.resource.showError((saved.end === 'refused' && saved.message) || saved);
  }

  /** An earlier try may have worked without an answer: each further one is refused then. */
  private async isLoggedIn(): Promise<boolean> {
    await this.dialogs.during(this.resource.label('show_loading_msg'), this.cashCounter.refresh());
    return this.resource.cashCounter?.state === 'active';
  }
}
