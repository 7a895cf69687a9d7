/*
 * Lets the user pick a row from one of two server lists and closes with that row, or with nothing
 * when the chooser is closed without a pick. `list` and `code` must be set before ngOnInit runs,
 * as the choice is put together there once.
 */
import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { Chooser, type Choosing } from '../../../widgets/chooser';
import { listCities, listCountries, type City, type Country } from '../registration-calls';

/** Lets the user choose a city with its state, or a country. */
@Component({
  selector: 'page-search-master',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event)" (closed)="close()" />',
})
export class SearchMaster implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  readonly close = closer<City | Country>();

  list!: 'city' | 'country';
  /** The code of what is chosen now. */
  code?: string;

  protected choosing!: Choosing<City | Country>;

  ngOnInit(): void {
    // Any value but "city" leads to the countries. The getters build a new object at each read, so
    // the result is kept in a field and the template binds the same one throughout.
    this.choosing = (this.list === 'city' ? this.cities : this.countries) as Choosing<City | Country>;
  }

  private get cities(): Choosing<City> {
    return {
      title: this.resource.label('choose_city_reg'),
      // Without a reply this gives undefined, not an empty list.
      rows: async () => (await this.server.ask(listCities, {}))?.data,
      reads: ({ cityDesc, stateDesc }) => ({ text: `${cityDesc}, ${stateDesc}` }),
      chosen: { cityCode: this.code },
    };
  }

  private get countries(): Choosing<Country> {
    return {
      title: this.resource.label('choose_country_reg'),
      rows: async () => (await this.server.ask(listCountries, {}))?.data,
      reads: ({ countryDesc: text }) => ({ text }),
      chosen: { countryCode: this.code },
    };
  }
}
