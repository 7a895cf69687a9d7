import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { Opener } from '../app/pages';
import { isOpen, type Visit } from '../core/records/visit';
import { getVisits } from '../core/records/visit-calls';
import { pageServer } from '../core/server/server';
import { PAGE } from '../widgets/page';

/** A patient's open visits, each of which opens to be changed: the hospital gives them other numbers every day. */
@Component({
  selector: 'app-open-visits',
  imports: [PAGE],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-page-header title="Open visits" />
    <ion-content>
      <div class="sheet">
        @for (visit of visits; track visit) {
          <button type="button" class="list-row onward" (click)="open(visit)">
            {{ visit.clinicName }}, {{ visit.practitionerName }}
          </button>
        }
      </div>
    </ion-content>
  `,
})
export class OpenVisits {
  private readonly server = pageServer();
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);
  protected visits: Visit[] = [];

  async ionViewWillEnter(): Promise<void> {
    const reply = await this.server.ask(getVisits, { facilityId: '10', patientId: '7001200' });
    this.visits = (reply?.data ?? []).filter(isOpen);
  }

  protected open(visit: Visit): void {
    void this.opener.push(this.nav, 'ReviceVisit', { revice: { patient: visit, encounter: visit } });
  }
}
