import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { filter, refresh, search } from 'ionicons/icons';
import { Opener } from '../app/pages';
import type { DayVisits } from '../core/records/day-visits';
import { TranslatePipe } from '../core/texts/translate.pipe';
import type { ClinicDay } from './clinic-day';

addIcons({ filter, refresh, search });

/** What stands at the end of the header over a clinic's day: refresh, and for its visits search and filter. */
@Component({
  selector: 'app-clinic-tools',
  imports: [IonButton, IonIcon, IonSpinner, TranslatePipe],
  template: `
    <ion-button
      [disabled]="!clinicDay.clinic || clinicDay.refreshing"
      [attr.aria-label]="'refresh_mQuq' | translate"
      (click)="clinicDay.refresh()"
    >
      @if (clinicDay.refreshing) {
        <ion-spinner slot="icon-only" />
      } @else {
        <ion-icon slot="icon-only" name="refresh" aria-hidden="true" />
      }
    </ion-button>
    @if (visits) {
      <ion-button
        [attr.aria-label]="'search_list' | translate"
        [attr.aria-expanded]="searches"
        (click)="switchSearch(visits)"
      >
        <ion-icon slot="icon-only" name="search" aria-hidden="true" />
      </ion-button>
      <ion-button
        [attr.aria-label]="'title_qF' | translate"
        [class.filtered]="visits.isFiltered"
        (click)="openFilter(visits)"
      >
        <ion-icon slot="icon-only" name="filter" aria-hidden="true" />
      </ion-button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: contents;
    }

    /* Visits are kept back. */
    .filtered.filtered {
      --background: var(--accent-soft);
      --border-radius: var(--radius);
      color: var(--accent);
    }
  `,
})
export class ClinicTools {
  private readonly opener = inject(Opener);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input({ required: true }) clinicDay!: ClinicDay;
  /** Where visits are listed. */
  @Input() visits?: DayVisits;
  /** The page shows its search field. */
  @Input() searches = false;
  @Output() readonly searchesChange = new EventEmitter<boolean>();

  protected async openFilter(visits: DayVisits): Promise<void> {
    const filterCmp = await this.opener.modal('QueueFilter', { filterCmp: visits.filter });
    if (filterCmp) visits.apply(filterCmp);
  }

  protected switchSearch(visits: DayVisits): void {
    const header = this.element.closest('ion-header');
    this.searchesChange.emit(!this.searches);
    if (this.searches) visits.search('');
    else setTimeout(() => header?.querySelector<HTMLElement>('app-search-field input')?.focus());
  }
}
