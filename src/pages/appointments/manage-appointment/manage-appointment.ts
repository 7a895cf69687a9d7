import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { logOutOutline } from 'ionicons/icons';
import type { Appointment } from '../../../core/records/appointment';
import { getAppointments } from '../../../core/records/appointment-calls';
import { DayAppointments } from '../../../core/records/day-appointments';
import { DayVisits, WITHOUT_CANCELLED } from '../../../core/records/day-visits';
import type { Clinic } from '../../../core/records/master-calls';
import type { Visit } from '../../../core/records/visit';
import { getVisits } from '../../../core/records/visit-calls';
import { pageServer, type AskOptions } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { ClinicBar } from '../../../flows/clinic-bar';
import { ClinicDay } from '../../../flows/clinic-day';
import { ClinicPrompt } from '../../../flows/clinic-prompt';
import { ClinicTools } from '../../../flows/clinic-tools';
import { HandOff } from '../../../flows/hand-off';
import { SignOut } from '../../../flows/sign-out';
import { visitActions } from '../../../flows/visit-actions';
import { AppointmentList } from '../../../widgets/appointment-list';
import { BlockApp } from '../../../widgets/block-app';
import { ChoiceBar, optionsOf } from '../../../widgets/choice-bar';
import { DaySwitch } from '../../../widgets/day-switch';
import { PAGE } from '../../../widgets/page';
import { SearchField } from '../../../widgets/search-field';
import { VisitGroups } from '../../../widgets/visit-groups';

addIcons({ logOutOutline });

/** A clinic's appointments of a day, and its visits of today. */
@Component({
  selector: 'page-manageAppointment',
  imports: [
    AppointmentList,
    BlockApp,
    ChoiceBar,
    ClinicBar,
    ClinicPrompt,
    ClinicTools,
    DaySwitch,
    PAGE,
    SearchField,
    VisitGroups,
  ],
  templateUrl: './manage-appointment.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './manage-appointment.css',
})
export class ManageAppointment {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer(
    () => this.clinicDay.clinic,
    () => this.date,
  );
  protected readonly nav = inject(IonNav);
  protected readonly handOff = inject(HandOff);
  protected readonly signOut = inject(SignOut);

  protected readonly visits = new DayVisits(WITHOUT_CANCELLED);
  protected readonly appointments = new DayAppointments();
  protected readonly clinicDay = new ClinicDay({
    empty: () => {
      this.appointments.empty();
      this.visits.empty();
    },
    load: (clinic, options) => this.load(clinic, options),
  });
  private readonly menus = visitActions({
    day: this.visits,
    reload: () => this.clinicDay.refresh({ tell: 'log' }),
  });

  protected view: 'appointments' | 'visits' = 'appointments';
  protected searches = false;
  protected readonly views = optionsOf(this.resource, {
    appointments: 'appointments_mAppt',
    visits: 'visits_mAppt',
  });
  /** The day of the appointments, YYYY-MM-DD; visits are always those of today. */
  protected date = today();
  /** The day that was today when the lists were last loaded. */
  private lastToday = this.date;

  protected get list(): DayAppointments | DayVisits {
    return this.view === 'visits' ? this.visits : this.appointments;
  }

  protected async switchView(view: typeof this.view): Promise<void> {
    this.view = view;
    await this.show();
  }

  protected async changeDate(date: string): Promise<void> {
    this.date = date;
    this.appointments.take([]);
    await this.show();
  }

  /** Loads a list that has come into sight, behind what it shows. */
  private async show(): Promise<void> {
    if (!this.hasRows) this.clinicDay.state = 'busy';
    await this.clinicDay.refresh();
  }

  private async load(clinic: Clinic, options: AskOptions): Promise<boolean> {
    this.turnToToday();
    const { view, list, date } = this;
    const where = { facilityId: this.resource.facilityId, clinicCode: clinic.clinicCode };
    const onDate = showDate(view === 'visits' ? new Date() : date, 'sent');
    const reply =
      view === 'visits'
        ? await this.server.ask(getVisits, { ...where, onDate }, options)
        : await this.server.ask(getAppointments, { ...where, onDate }, options);
    if (!reply) return false;
    list.take(reply.data);
    return true;
  }

  /** A list that was left on today goes on with the new day after midnight. */
  private turnToToday(): void {
    const { lastToday } = this;
    this.lastToday = today();
    if (this.lastToday === lastToday) return;
    this.visits.take([]);
    if (this.date === lastToday) {
      this.date = this.lastToday;
      this.appointments.take([]);
    }
    if (!this.hasRows) this.clinicDay.state = 'busy';
  }

  /** As the server names it in the current language, where it does. */
  protected get clinicName(): string | undefined {
    const [row] = this.view === 'visits' ? this.visits.visits : this.appointments.shown;
    return row?.clinicName || this.clinicDay.clinic?.clinicName;
  }

  /** Appointments have their day below. */
  protected get day(): string {
    return this.view === 'visits' ? showDate(new Date()) : '';
  }

  protected get hasRows(): boolean {
    return !!(this.view === 'visits' ? this.visits.groups : this.appointments.shown).length;
  }

  /** A user may have the right to look alone. */
  protected get hasActions(): boolean {
    const { bookApt, placeOrder, regVisit } = this.resource.permission;
    return this.view === 'visits' ? placeOrder || regVisit : bookApt;
  }

  protected get emptyText(): string {
    return this.resource.label(this.view === 'visits' ? this.visits.emptyText : 'no_appointments_mAppt');
  }

  protected moreApt(appointment: Appointment): Promise<void> {
    return this.menus.ofAppointment(appointment, [
      this.date === today() && this.resource.permission.regVisit && 'VISIT',
      'CANAPT',
    ]);
  }

  protected moreVst(visit: Visit): Promise<void> {
    return this.menus.ofVisit(visit, ['CHKOUT']);
  }
}

const today = () => showDate(new Date(), 'day');
