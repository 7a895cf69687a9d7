import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { alertCircleOutline } from 'ionicons/icons';
import { loginCashCounter } from '../../../core/records/cash-counter';
import { LocalPicklistTranslatePipe } from '../../../core/texts/local-picklist-translate.pipe';
import type { LabelKey } from '../../../core/texts/labels';
import { Resource } from '../../../core/state/resource';
import { pageServer } from '../../../core/server/server';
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
    if ((await this.server.save(loginCashCounter, body)).end === 'done') await this.close({ s: 'S' });
  }
}
