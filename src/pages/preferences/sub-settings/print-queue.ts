import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Opener } from '../../../app/pages';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

/** What waits for a printer. No server tells of it yet: what stands here is an example. */
@Component({
  selector: 'app-print-queue',
  imports: [TranslatePipe],
  template: `
    <h2 class="heading">{{ 'Pending_jobs' | translate }}</h2>
    <div class="sheet">
      <button type="button" class="list-row onward" (click)="goJobDetail()">
        <span>
          {{ 'example_job_sS' | translate }}
          <span class="soft">{{ 'example_sender_sS' | translate }}</span>
        </span>
        <span class="soft">{{ 'example_waited_job' | translate }}</span>
      </button>
    </div>
  `,
  styles: `
    span > .soft {
      display: block;
    }
    span + .soft {
      margin-inline-start: auto;
    }
    button.list-row.onward::after {
      margin-inline-start: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintQueue {
  private readonly opener = inject(Opener);

  protected goJobDetail(): void {
    void this.opener.modal('PrintJobDetailPage');
  }
}
