import { readAppointment, type Appointment } from './appointment';
import { practitionersOf, type PractitionerEntry } from './day-visits';

/** The appointments of a clinic's day by their time, and the practitioner whose part of them shows. */
export class DayAppointments {
  private all: readonly Appointment[] = [];
  practitioners: PractitionerEntry[] = [];
  /** Without one, everybody's show. */
  practitioner?: PractitionerEntry;
  shown: readonly Appointment[] = [];

  /** Takes the day as the server tells it now; the chosen practitioner stays while there is something for them. */
  take(rows: unknown): void {
    this.all = (Array.isArray(rows) ? (rows as object[]) : [])
      .map(readAppointment)
      .sort((one, other) => timeOf(one).localeCompare(timeOf(other)));
    this.practitioners = practitionersOf(this.all, idOf);
    this.choose(this.practitioners.find(({ id }) => id === this.practitioner?.id));
  }

  /** Another clinic or day: nothing there is known yet. */
  empty(): void {
    this.practitioner = undefined;
    this.take([]);
  }

  choose(practitioner: PractitionerEntry | undefined): void {
    this.practitioner = practitioner;
    this.shown = practitioner ? this.all.filter((one) => idOf(one) === practitioner.id) : this.all;
  }
}

const timeOf = ({ appointmentTime = '' }: Appointment) => appointmentTime;
const idOf = ({ practitionerId }: Appointment) => String(practitionerId);
