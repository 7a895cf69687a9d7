import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { Appointment } from '../core/records/appointment';
import type { DayAppointments } from '../core/records/day-appointments';
import { AppointmentRow } from './appointment-row';

/** A day's appointments; a tap on one asks what to do with it. */
@Component({
  selector: 'app-appointment-list',
  imports: [AppointmentRow],
  template: `
    <ul class="sheet" [hidden]="!day.shown.length">
      @for (appointment of day.shown; track appointment.appointmentNo) {
        <li>
          <button
            type="button"
            class="list-row appointment"
            [disabled]="onlyOpen && appointment.encounterId"
            (click)="more.emit(appointment)"
          >
            <app-appointment-row [appointment]="appointment" />
            <i></i>
          </button>
        </li>
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './day-list.css',
})
export class AppointmentList {
  @Input({ required: true }) day!: DayAppointments;
  /** Nothing can be done to those that are visits. */
  @Input() onlyOpen = false;
  @Output() readonly more = new EventEmitter<Appointment>();
}
