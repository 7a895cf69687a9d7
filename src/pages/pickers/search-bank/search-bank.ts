import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { getBanks, type Bank } from '../../../core/records/master-calls';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** Lets the user choose the bank that drew a cheque. */
@Component({
  selector: 'page-search-bank',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event)" (closed)="close()" />',
})
export class SearchBank implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  readonly close = closer<Bank>();

  /** The code of the bank that is chosen now. */
  bankCode?: string;

  protected choosing!: Choosing<Bank>;

  ngOnInit(): void {
    const { bankCode } = this;
    this.choosing = {
      title: this.resource.label('choose_bank_pay'),
      rows: async () => {
        const reply = await this.server.ask(getBanks, {}, { tell: 'log' });
        return (
          reply && Object.entries(reply.data ?? {}).map(([bankCode, bankName]) => ({ bankCode, bankName }))
        );
      },
      reads: ({ bankName: text }) => ({ text }),
      chosen: { bankCode },
    };
  }
}
