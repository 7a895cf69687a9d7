import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { getBanks, type Bank } from '../../../core/records/master-calls';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { ModalHeader } from '../../../widgets/modal-header';
import { SearchableList } from '../../../widgets/searchable-list';

/** Lets the user choose the bank that drew a cheque. */
@Component({
  selector: 'page-search-bank',
  imports: [IonContent, ModalHeader, SearchableList, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-modal-header [title]="'bank_pay' | translate" (closed)="close()" />
    <ion-content>
      <app-searchable-list [source]="banks" [finds]="['bankName']" (picked)="close($event)">
        <ng-template let-bank>{{ bank.bankName }}</ng-template>
      </app-searchable-list>
    </ion-content>
  `,
})
export class SearchBank {
  private readonly server = pageServer();
  readonly close = closer<Bank>();

  protected readonly banks = async (): Promise<Bank[] | undefined> => {
    const reply = await this.server.ask(getBanks, {}, { tell: 'log' });
    return reply && Object.entries(reply.data ?? {}).map(([bankCode, bankName]) => ({ bankCode, bankName }));
  };
}
