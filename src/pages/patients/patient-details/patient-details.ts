import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonInfiniteScroll, IonInfiniteScrollContent, type InfiniteScrollCustomEvent } from '@ionic/angular';
import { getPatientHistory, type TimelineVisit } from '../../../core/records/history-calls';
import { Resource } from '../../../core/state/resource';
import { pageServer } from '../../../core/server/server';
import type { PatientInfo } from '../../../core/records/patient';
import { ChoiceBar, optionsOf } from '../../../widgets/choice-bar';
import type { LoadState } from '../../../widgets/list-state';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';
import { withPage } from '../../../widgets/timeline/history';
import { Timeline } from '../../../widgets/timeline/timeline';
import { detailRows, personOf, type DetailRow } from './detail-rows';

const SCREENFUL = 10;

/** A patient's record, and the history of their appointments and visits. */
@Component({
  selector: 'page-patient-details',
  imports: [PAGE, ChoiceBar, IonInfiniteScroll, IonInfiniteScrollContent, PatientCard, Timeline],
  templateUrl: './patient-details.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './patient-details.css',
})
export class PatientDetailsPage implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();

  patient!: PatientInfo;

  protected patDemographicsSeg: 'DEMOGRAP' | 'VISITS' = 'DEMOGRAP';
  protected readonly views = optionsOf(this.resource, {
    DEMOGRAP: 'demographics_patDet',
    VISITS: 'visits_patDet',
  });
  /** Whom the header names. */
  protected person!: PatientInfo;
  protected details: DetailRow[] = [];
  protected visits: TimelineVisit[] = [];
  /** The page of the history to ask for next; -1 after the last one. */
  protected pageCount = 1;
  /** How it went with the page that was asked for last. */
  protected state: LoadState = 'ready';

  ngOnInit(): void {
    const { patientId, patientName } = this.patient;
    this.person = { patientId, patientName };
    void this.getPatientDemo();
  }

  /** Loads the next page of the history, with the patient's record. A page that failed stays the next one. */
  protected async getPatientDemo(): Promise<void> {
    if (this.state === 'busy') return;
    this.state = 'busy';
    const { facilityId } = this.resource;
    const { patientId } = this.patient;
    const page = this.pageCount;
    // Behind the last page there may be nothing but a refusal.
    const tell = page > 1 ? 'failures' : 'all';
    const reply = await this.server.ask(getPatientHistory, { facilityId, patientId, page }, { tell });
    this.state = reply ? 'ready' : 'failed';
    if (!reply) return;
    const { patientInfo: [record] = [], timelines: { visits = [] } = {} } = reply.data ?? {};
    if (record && reply.status === 'SUCCESS') {
      this.person = personOf(patientId, record);
      this.details = detailRows(record, (key) => this.resource.label(key));
    }
    const history = withPage(this.visits, visits);
    this.pageCount = history.length > this.visits.length ? page + 1 : -1;
    this.visits = history;
    // What does not fill the screen can't be scrolled, so more of it comes by itself.
    if (this.pageCount > 0 && this.visits.length < SCREENFUL) await this.getPatientDemo();
  }

  protected async doInfinite({ target }: InfiniteScrollCustomEvent): Promise<void> {
    await this.getPatientDemo();
    await target.complete();
  }
}
