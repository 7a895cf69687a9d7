import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import type { LabelKey } from '../../../core/texts/labels';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { ModalHeader } from '../../../widgets/modal-header';
import { SearchableList } from '../../../widgets/searchable-list';
import { listCities, listCountries, type City, type Country } from '../registration-calls';

type Row = Partial<City & Country>;

interface List {
  title: LabelKey;
  /** The fields that a row shows and the search looks at. */
  texts: (keyof Row)[];
  rows: () => Promise<readonly Row[] | undefined>;
}

/** One row out of a long list of the facility. */
@Component({
  selector: 'page-search-master',
  imports: [IonContent, ModalHeader, SearchableList, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-modal-header [title]="lists[list].title | translate" (closed)="close()" />
    <ion-content>
      <app-searchable-list [source]="lists[list].rows" [finds]="lists[list].texts" (picked)="close($event)">
        <ng-template let-row>{{ textOf(row) }}</ng-template>
      </app-searchable-list>
    </ion-content>
  `,
})
export class SearchMaster {
  readonly close = closer<Row>();
  private readonly server = pageServer();

  list!: 'city' | 'country';

  protected readonly lists: Record<SearchMaster['list'], List> = {
    city: {
      title: 'choose_city_reg',
      texts: ['cityDesc', 'stateDesc'],
      rows: async () => (await this.server.ask(listCities, {}))?.data,
    },
    country: {
      title: 'choose_country_reg',
      texts: ['countryDesc'],
      rows: async () => (await this.server.ask(listCountries, {}))?.data,
    },
  };

  protected textOf(row: Row): string {
    return this.lists[this.list].texts.map((text) => row[text]).join(', ');
  }
}
