import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import type { DayVisits, VisitGroup } from '../core/records/day-visits';
import { isOpen, type Visit } from '../core/records/visit';
import { Resource } from '../core/state/resource';
import { VisitRow } from './visit-row';

/** A day's visits in their groups; a tap on one asks what to do with it. */
@Component({
  selector: 'app-visit-groups',
  imports: [VisitRow],
  template: `
    @for (group of day.groups; track group.key) {
      <section [attr.aria-label]="nameOf(group)">
        <h2>
          <bdi>{{ nameOf(group) }}</bdi> <span class="chip">{{ group.visits.length }}</span>
        </h2>
        <ul class="sheet">
          @for (visit of group.visits; track visit.encounterId) {
            <li>
              <button
                type="button"
                class="list-row visit"
                [disabled]="onlyOpen && !isOpen(visit)"
                (click)="more.emit(visit)"
              >
                <app-visit-row
                  [visit]="visit"
                  [byPractitioner]="day.filter.groupBy === 'attendPractitionerId'"
                />
                <i></i>
              </button>
            </li>
          }
        </ul>
      </section>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './day-list.css',
})
export class VisitGroups {
  private readonly resource = inject(Resource);
  @Input({ required: true }) day!: DayVisits;
  /** Nothing can be done to visits that are over. */
  @Input() onlyOpen = false;
  @Output() readonly more = new EventEmitter<Visit>();

  protected readonly isOpen = isOpen;

  protected nameOf({ name }: VisitGroup): string {
    return name || this.resource.label('unnamed_mQuq');
  }
}
