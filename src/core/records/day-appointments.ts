import { readAppointment, type Appointment } from './appointment';
import { practitionersOf, type PractitionerEntry } from './day-visits';

/** The appointments of a clinic's day by their time, and the practitioner whose part of them shows. */
export class DayAppointments {
  private all: readonly Appointment[] = [];
  practitioners: PractitionerEntry[] = [];
  /** Without one, everybody's show. */
  practitioner?: PractitionerEntry;
  shown: readonly Appointment[] = [];
  /** Whom the user chose: they come back with the next day on which there is something for them. */
  private wanted?: string;

  /** Takes a day as the server tells it now. */
  take(rows: unknown): void {
    this.all = (Array.isArray(rows) ? (rows as object[]) : [])
      .map(readAppointment)
      .sort((one, other) => timeOf(one).localeCompare(timeOf(other)));
    this.practitioners = practitionersOf(this.all, idOf);
    this.show();
  }

  /** Another clinic: nobody there is known yet. */
  empty(): void {
    this.wanted = undefined;
    this.take([]);
  }

  choose(practitioner: PractitionerEntry | undefined): void {
    this.wanted = practitioner?.id;
    this.show();
  }

  private show(): void {
    this.practitioner = this.practitioners.find(({ id }) => id === this.wanted);
    this.shown = this.practitioner ? this.all.filter((one) => idOf(one) === this.wanted) : this.all;
  }
}

const timeOf = ({ appointmentTime = '' }: Appointment) => appointmentTime;
const idOf = ({ practitionerId }: Appointment) => String(practitionerId);
