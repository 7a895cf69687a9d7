import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';
import { Opener } from '../app/pages';
import type { PractitionerEntry } from '../core/records/day-visits';
import { Resource } from '../core/state/resource';
import { localName } from '../core/texts/labels';
import { oneLine } from '../core/texts/one-line';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ chevronDown });

/** In the place of a practitioner: all of them. */
const EVERYBODY = '~';

/** A day's list, of which the part of one practitioner can be shown. */
interface DayList {
  practitioners: PractitionerEntry[];
  practitioner?: PractitionerEntry;
  choose(practitioner: PractitionerEntry | undefined): void;
}

/** Tells whose day a page shows; the user may want another clinic, or choose one of its practitioners. */
@Component({
  selector: 'app-clinic-bar',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="list-row" (click)="choose.emit()">
      <span>
        <bdi class="row-name">{{ name || ('select_clinic_mQuq' | translate) }}</bdi>
        <span class="soft">{{ place }}</span>
      </span>
      <ion-icon name="chevron-down" aria-hidden="true" />
    </button>
    @if (practitioners.length) {
      <button type="button" class="list-row" [disabled]="!hasChoice" (click)="selectDr()">
        <bdi>{{ nameOf(day?.practitioner ?? everybody) }}</bdi>
        @if (hasChoice) {
          <ion-icon name="chevron-down" aria-hidden="true" />
        }
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: block;
    }
    .list-row {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      color: inherit;
    }
    .soft {
      display: block;
    }
    ion-icon {
      flex: none;
      color: var(--ink-soft);
    }
  `,
  host: { class: 'sheet' },
})
export class ClinicBar {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);

  @Input({ required: true }) name?: string;
  /** Stands beside the facility. */
  @Input() date = '';
  /** Without it, the page has a way of its own to choose a practitioner. */
  @Input() day?: DayList;
  /** Another clinic is wanted. */
  @Output() readonly choose = new EventEmitter<void>();

  protected get place(): string {
    const { selectedFacility: facility, lang } = this.resource;
    return oneLine([localName(facility?.name, facility?.facilityLocalName?.names, lang), this.date]);
  }

  protected get practitioners(): PractitionerEntry[] {
    return this.day?.practitioners ?? [];
  }

  /** There is somebody else to choose. */
  protected get hasChoice(): boolean {
    return this.practitioners.length > 1;
  }

  protected async selectDr(): Promise<void> {
    const drList = this.practitioners.map((entry) => ({ ...entry, name: this.nameOf(entry) }));
    const selectedDr = this.day?.practitioner ?? this.everybody;
    const chosen = await this.opener.modal('SelectDr', { drList: [this.everybody, ...drList], selectedDr });
    if (chosen) this.day?.choose(chosen.id === EVERYBODY ? undefined : chosen);
  }

  protected get everybody(): PractitionerEntry {
    const { practitioners } = this;
    const [only] = practitioners;
    if (only && practitioners.length === 1) return only;
    const count = practitioners.reduce((sum, entry) => sum + entry.count, 0);
    return { id: EVERYBODY, name: this.resource.label('all_practitioners_mQuq'), count };
  }

  protected nameOf({ name }: PractitionerEntry): string {
    return name || this.resource.label('unnamed_mQuq');
  }
}
