import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import type { About } from '../../../core/screen/about';
import { beforeLosing } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { localName } from '../../../core/texts/labels';
import { AboutCard } from '../../../widgets/about';
import { ChoiceBar, optionsOf } from '../../../widgets/choice-bar';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';
import { SearchField } from '../../../widgets/search-field';
import type { ChargeKind, DirectCharge } from '../charges';
import { CatalogueSearch } from './catalogue-search';

/** Finds services and panels that can be charged without an order, and lets staff tick several. */
@Component({
  selector: 'app-charge-picker',
  imports: [AboutCard, ChoiceBar, ModalHeader, PAGE, SearchField],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-modal-header [title]="'choose_services_ro' | translate" (closed)="closed.emit()">
      @if (about) {
        <div [appAbout]="about"></div>
      }
    </app-modal-header>
    <ion-content>
      <div class="top">
        <app-choice-bar
          [attr.aria-label]="'lists_mAppt' | translate"
          [options]="kinds"
          [value]="kind"
          (valueChange)="chooseKind($event)"
        />
        <app-search-field [typed]="search.typed" (typedChange)="find($event)" />
      </div>
      @if (rows.length) {
        <div class="sheet">
          @for (row of rows; track row.kind + row.code) {
            <label class="list-row tick">
              <input type="checkbox" [checked]="ticked.has(row)" (click)="toggle(row)" />
              <span
                ><bdi>{{ nameOf(row) }}</bdi
                >&ngsp;<span class="soft ltr">({{ row.code }})</span></span
              >
            </label>
          }
        </div>
      } @else {
        <app-list-state
          [state]="search.state"
          [empty]="(search.hasAnswer ? 'nothing_found_list' : 'type_three_dMod') | translate"
          (again)="find(search.typed)"
        />
      }
    </ion-content>
    <ion-footer class="actions">
      <ion-button expand="block" [disabled]="!ticked.size" (click)="chosen.emit([...ticked])">
        {{ 'add_ro' | translate }}
        @if (ticked.size) {
          ({{ ticked.size }})
        }
      </ion-button>
    </ion-footer>
  `,
  styleUrl: './picker.css',
})
export class ChargePicker {
  private readonly resource = inject(Resource);
  protected readonly search = new CatalogueSearch();

  @Input() about?: About;
  @Output() readonly chosen = new EventEmitter<DirectCharge[]>();
  @Output() readonly closed = new EventEmitter<void>();

  protected readonly kinds = optionsOf<ChargeKind>(this.resource, {
    SER: 'Service_dModal',
    PAN: 'Panel_dModal',
  });
  protected kind: ChargeKind = 'SER';
  private found: DirectCharge[] = [];
  protected readonly ticked = new Set<DirectCharge>();

  constructor() {
    beforeLosing(
      () => this.ticked.size > 0,
      () => this.about,
    );
  }

  /** What is ticked stays in sight whatever else is looked for. */
  protected get rows(): DirectCharge[] {
    const isTicked = ({ code, kind }: DirectCharge) =>
      [...this.ticked].some((row) => row.code === code && row.kind === kind);
    return [...this.ticked, ...this.found.filter((row) => !isTicked(row))];
  }

  protected nameOf({ desc, localDesc }: DirectCharge): string {
    return localName(desc, localDesc, this.resource.lang);
  }

  protected chooseKind(kind: ChargeKind): void {
    this.kind = kind;
    void this.find('');
  }

  protected async find(typed: string): Promise<void> {
    const { kind } = this;
    this.found = [];
    const hits = await this.search.find(typed, kind);
    this.found = hits.map(({ id, label, localLabel, ...further }) => ({
      kind,
      code: id,
      desc: label ?? id,
      localDesc: localLabel,
      rateOrCharge: further['rateOrCharge'] as string,
      qty: '1',
      amount: '',
    }));
  }

  protected toggle(row: DirectCharge): void {
    if (!this.ticked.delete(row)) this.ticked.add(row);
  }
}
