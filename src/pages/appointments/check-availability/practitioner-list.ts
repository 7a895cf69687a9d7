import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { PractitionerAvailability } from '../../../core/records/availability';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

/** The practitioners with the colour of the first day and when each has time next. */
@Component({
  selector: 'app-practitioner-list',
  imports: [TranslatePipe],
  template: `
    @for (practitioner of practitioners; track practitioner.practId) {
      <button type="button" class="list-row onward" (click)="choose.emit(practitioner)">
        <span class="dot" [class]="practitioner.colorAvail"></span>
        <span>
          <bdi class="row-name">{{ practitioner.practName }}</bdi>
          <span class="soft">
            @if (nextOf(practitioner); as next) {
              {{ 'next_free_cAvail' | translate }} <bdi>{{ next }}</bdi>
            } @else {
              {{ 'nothing_free_cAvail' | translate }}
            }
          </span>
          @if (practitioner.availDays[0]; as first) {
            <span class="soft">{{ 'Total_mApptN' | translate }} : {{ first.totalSlots }}</span>
          }
        </span>
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      flex: 1;
      overflow: auto;
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
    .row-name,
    .soft {
      display: block;
    }
    .dot {
      flex: none;
      width: 14px;
      height: 14px;
      border-radius: 50%;
      border: 1px solid var(--line);
    }
    .GREEN {
      background: #58b27c;
    }
    .ORANGE {
      background: #e0a33a;
    }
    .RED {
      background: #d9635b;
    }
    .GREY {
      background: #969696;
    }
  `,
})
export class PractitionerList {
  @Input({ required: true }) practitioners!: PractitionerAvailability[];
  @Output() readonly choose = new EventEmitter<PractitionerAvailability>();

  protected nextOf({ availDays }: PractitionerAvailability): string | undefined {
    const next = availDays.find(({ starts }) => starts.length);
    return next && `${showDate(next.day, 'shortWeekday')} ${showDate(next.day)} ${next.starts[0]}`;
  }
}
