import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import dayjs from 'dayjs';
import { addIcons } from 'ionicons';
import { chevronBack, chevronForward } from 'ionicons/icons';
import { Resource } from '../core/state/resource';
import { showDate } from '../core/texts/dates';
import { oneLine } from '../core/texts/one-line';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { FORM } from './form';

addIcons({ chevronBack, chevronForward });

/** The day that a page shows, YYYY-MM-DD. The arrow leads no further back than today; the phone's own picker does. */
@Component({
  selector: 'app-day-switch',
  imports: [FORM, IonButton, IonIcon, TranslatePipe],
  template: `
    <ion-button
      fill="clear"
      [disabled]="isFirst"
      [attr.aria-label]="'day_before_mAppt' | translate"
      (click)="turn(-1)"
    >
      <ion-icon slot="icon-only" name="chevron-back" aria-hidden="true" />
    </ion-button>
    <app-date-field [label]="label" [value]="date" (valueChange)="take($event)" />
    <ion-button fill="clear" [attr.aria-label]="'day_after_mAppt' | translate" (click)="turn(1)">
      <ion-icon slot="icon-only" name="chevron-forward" aria-hidden="true" />
    </ion-button>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: flex;
      align-items: center;
    }
    app-date-field {
      flex: 1;
    }
  `,
  host: { class: 'sheet' },
})
export class DaySwitch {
  private readonly resource = inject(Resource);

  @Input({ required: true }) date!: string;
  @Output() readonly dateChange = new EventEmitter<string>();

  protected get isFirst(): boolean {
    return this.date <= showDate(new Date(), 'day');
  }

  protected get label(): string {
    return oneLine([this.resource.label('date_fcmp'), showDate(this.date, 'weekday')]);
  }

  protected turn(days: number): void {
    this.take(showDate(dayjs(this.date).add(days, 'day'), 'day'));
  }

  protected take(date: string): void {
    if (date && date !== this.date) this.dateChange.emit(date);
  }
}
