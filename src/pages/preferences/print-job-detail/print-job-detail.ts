import { ChangeDetectionStrategy, Component } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import type { LabelKey } from '../../../core/texts/labels';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';

/** What is known of a print job: an example, as in the list that it opens from. */
@Component({
  selector: 'page-print-job-detail',
  imports: [ModalHeader, PAGE],
  template: `
    <app-modal-header [title]="'title_job' | translate" (closed)="close()" />
    <ion-content>
      <dl class="sheet">
        @for (row of rows; track row.name) {
          <div class="list-row">
            <dt class="soft">{{ row.name | translate }}</dt>
            <dd>{{ row.text ? (row.text | translate) : row.value }}</dd>
          </div>
        }
      </dl>
    </ion-content>
    <ion-footer class="actions">
      <ion-button expand="block" color="danger" disabled>{{ 'delete_job' | translate }}</ion-button>
    </ion-footer>
  `,
  styles: `
    .list-row {
      display: flex;
      justify-content: space-between;
      gap: var(--space-4);
    }
    dt,
    dd {
      flex: 1;
      margin: 0;
    }
    dd {
      text-align: end;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintJobDetailPage {
  readonly close = closer();

  protected readonly rows: { name: LabelKey; text?: LabelKey; value?: string }[] = [
    { name: 'document_job', text: 'label_job' },
    { name: 'sender_job', text: 'desk_job' },
    { name: 'printer_job', text: 'lobby_job' },
    { name: 'paper_job', text: 'roll_job' },
    { name: 'copies_job', value: '1' },
    { name: 'waited_job', text: 'example_waited_job' },
    { name: 'state_job', text: 'waiting_job' },
  ];
}
