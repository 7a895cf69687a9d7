import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { search } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { GENDERS } from '../../../core/records/patient';
import { birthDateError } from '../../../core/texts/birth-date';
import { mobileError } from '../../../core/texts/contact';
import type { LabelKey } from '../../../core/texts/labels';
import { Resource } from '../../../core/state/resource';
import { pageServer } from '../../../core/server/server';
import type { NextStep } from '../../../core/state/types';
import { FORM } from '../../../widgets/form';
import { optionsOf, type Option } from '../../../widgets/choice-bar';
import { PAGE } from '../../../widgets/page';
import { searchPatients, type PatientQuery } from '../../../core/records/patient-calls';
import { BookedFor } from '../../../flows/booked-for';
import { inEachWriting } from '../../../flows/find-patient';
import type { FreeSlot } from '../../../flows/next-step';
import { queryFrom, type SearchContext } from './search-context';

addIcons({ search });

/** Looks a patient up in the patient index by whatever is known of them. */
@Component({
  selector: 'page-search',
  imports: [BookedFor, PAGE, FORM],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './search.html',
})
export class Search implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);

  /** The patient's data are to be changed. */
  edit?: boolean;
  /** What the patient is needed for. */
  next?: NextStep;
  /** What an appointment tells of its patient. */
  searchContext?: SearchContext;
  /** The free slot of today that the patient is to get. */
  params?: FreeSlot;

  /** Neither is chosen at first: a search for one finds nobody of the other. */
  protected readonly genders: Option[] = optionsOf(this.resource, GENDERS);

  protected query: PatientQuery = { gender: null };

  protected readonly birthDateError = birthDateError;
  protected readonly mobileError = (mobile: string) => mobileError(mobile, this.resource);

  ngOnInit(): void {
    if (this.searchContext) this.query = queryFrom(this.searchContext);
  }

  protected get title(): string {
    return this.resource.titleOf(this.edit ? 'EDITPAT' : 'QMMPPATSRH');
  }

  protected getPlaceHolder(): LabelKey {
    return this.resource.customIdentifier
      ? 'place_patient_identifier_srh'
      : 'place_patient_mobile_nationality_srh';
  }

  protected clear(): void {
    this.query = { gender: null };
  }

  protected async openSearchResult(): Promise<void> {
    const { next, edit, params: selectedSlotData } = this;
    const search = { ...this.query, dob: this.query.dob || undefined };
    const patientData = await inEachWriting(search.patientId ?? '', this.resource, async (patientId) => {
      const query = { ...search, patientId: patientId || undefined };
      const reply = await this.server.ask(searchPatients, query, { busy: 'searching_srh' });
      return reply && (reply.data ?? []);
    });
    if (!patientData) return;
    const found = { patientData, search, next, edit, selectedSlotData };
    await this.opener.push(this.nav, 'SearchResult', found);
  }
}
