import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { closer } from '../../../core/screen/leaving';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import { ModalHeader } from '../../../widgets/modal-header';
import { SearchableList } from '../../../widgets/searchable-list';
import { countriesIn, type Country } from '../phone-numbers';

/** Lets the user choose the country whose dialling code goes in front of the mobile number. */
@Component({
  selector: 'page-country-code',
  imports: [IonContent, ModalHeader, SearchableList, TranslatePipe],
  template: `
    <app-modal-header [title]="'title_cC' | translate" (closed)="close()" />
    <ion-content>
      <app-searchable-list [source]="allCountries" [finds]="['name']" (picked)="close($event)">
        <ng-template let-country>
          <span class="country">
            <img [src]="'assets/flags/' + country.iso + '.svg'" alt="" loading="lazy" />
            <span class="ltr">+{{ country.dialCode }}</span>
            {{ country.name }}
          </span>
        </ng-template>
      </app-searchable-list>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    .country {
      display: flex;
      align-items: center;
      gap: var(--space-3);
    }

    img {
      width: 30px;
      height: 20px;
      outline: 1px solid var(--line);
    }
  `,
})
export class CountryCode {
  private readonly resource = inject(Resource);
  readonly close = closer<Country>();

  protected readonly allCountries = async () => countriesIn(this.resource.lang ?? 'en');
}
