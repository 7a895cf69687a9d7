import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { refresh, saveOutline, trashOutline } from 'ionicons/icons';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLosing } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { store } from '../../../platform/store';
import { FORM } from '../../../widgets/form';
import { ListState, type LoadState } from '../../../widgets/list-state';
import { cancelOpenTransaction, getOpenTransactions, type OpenTransaction } from '../preference-calls';

addIcons({ refresh, saveOutline, trashOutline });

/** The card terminal that the user works with, and the payments that it still waits for. */
@Component({
  selector: 'app-card-terminal',
  imports: [FORM, IonButton, IonIcon, ListState, TranslatePipe],
  templateUrl: './card-terminal.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './card-terminal.css',
})
export class CardTerminal implements OnInit {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);

  protected posTerminalId = this.resource.initiatedSource ?? '';
  protected openTransactions: OpenTransaction[] = [];
  protected state: LoadState = 'ready';
  protected readonly showDate = showDate;

  constructor() {
    beforeLosing(() => this.posTerminalId !== (this.resource.initiatedSource ?? ''));
  }

  ngOnInit(): void {
    if (this.resource.initiatedSource) void this.getOpenTransaction();
  }

  protected async saveDevice(): Promise<void> {
    const { resourceId } = this.resource;
    this.resource.initiatedSource = this.posTerminalId;
    // What stands there is of the terminal before.
    this.openTransactions = [];
    await store.set(`${resourceId}_INITSOURCE`, this.posTerminalId);
    void this.dialogs.toast(this.resource.label('terminal_saved_sS'));
    if (this.posTerminalId) await this.getOpenTransaction();
  }

  protected async getOpenTransaction(): Promise<void> {
    const { initiatedSource } = this.resource;
    this.state = 'busy';
    const reply = await this.server.ask(getOpenTransactions, { initiatedSource });
    this.state = reply || this.openTransactions.length ? 'ready' : 'failed';
    if (Array.isArray(reply?.data)) this.openTransactions = reply.data;
  }

  /** In units of the currency, as the terminal takes it back. */
  protected amountOf({ TXN_AMOUNT }: OpenTransaction): number {
    return TXN_AMOUNT / 100;
  }

  protected async cancelTransaction(transaction: OpenTransaction): Promise<void> {
    const saved = await this.server.save(cancelOpenTransaction, {
      transactionId: transaction.SOURCE_TXN_ID,
      paymentAmount: this.amountOf(transaction),
      initiatedSource: this.resource.initiatedSource,
    });
    if (saved.end !== 'done') return;
    if (saved.reply.message) this.resource.showError(saved.reply.message);
    await this.getOpenTransaction();
  }
}
