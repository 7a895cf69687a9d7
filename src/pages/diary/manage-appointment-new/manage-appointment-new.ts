import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  Injector,
  ViewChild,
  afterNextRender,
  inject,
} from '@angular/core';
import { IonContent, IonFab, IonFabButton, IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, calendarOutline, createOutline, logOutOutline, peopleOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { patientOf, readAppointment, type Appointment } from '../../../core/records/appointment';
import { getAppointments, getSlots } from '../../../core/records/appointment-calls';
import { daysFrom } from '../../../core/records/availability';
import { DayAppointments } from '../../../core/records/day-appointments';
import { DayVisits, WITHOUT_CANCELLED } from '../../../core/records/day-visits';
import type { Clinic } from '../../../core/records/master-calls';
import type { PatientInfo } from '../../../core/records/patient';
import type { Visit } from '../../../core/records/visit';
import { getVisits } from '../../../core/records/visit-calls';
import { nextFrame } from '../../../core/screen/movement';
import { pageServer, type AskOptions } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { chooser } from '../../../flows/choose';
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
import { Board, type BoardPractitioner } from './board';
import { DayPlan } from './day-plan';
import type { CardWish } from './diary-card';
import { offersForAppointment, offersForVisit } from './offers';
import { placeBooker, type Place } from './place-booker';
import { PractitionerStrip } from './practitioner-strip';

addIcons({ add, calendarOutline, createOutline, logOutOutline, peopleOutline });

/** So many days are asked for: whoever works once a week is known on their days off, too. */
const WEEK = 7;
const MINUTE = 60_000;
/** A day that has come so few milliseconds ago need not be asked for again to look at another part of it. */
const JUST_NOW = 10_000;

/** A clinic's day: who works, who comes when, and what is free; from here, staff reach all that is done for them. */
@Component({
  selector: 'page-manage-appointment-new',
  imports: [
    AppointmentList,
    BlockApp,
    ChoiceBar,
    ClinicBar,
    ClinicPrompt,
    ClinicTools,
    DayPlan,
    DaySwitch,
    IonFab,
    IonFabButton,
    PAGE,
    PractitionerStrip,
    SearchField,
    VisitGroups,
  ],
  templateUrl: './manage-appointment-new.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './manage-appointment-new.css',
})
export class ManageAppointmentNew {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer(
    () => this.clinicDay.clinic,
    () => this.date,
  );
  private readonly opener = inject(Opener);
  private readonly handOff = inject(HandOff);
  private readonly nav = inject(IonNav);
  private readonly booker = placeBooker();
  private readonly choose = chooser();
  private readonly signOut = inject(SignOut);
  private readonly injector = inject(Injector);
  @ViewChild(IonContent) private readonly content!: IonContent;

  protected readonly board = new Board();
  protected readonly appointments = new DayAppointments();
  protected readonly visits = new DayVisits(WITHOUT_CANCELLED);
  protected readonly clinicDay = new ClinicDay({
    empty: () => {
      this.board.empty();
      this.appointments.empty();
      this.visits.empty();
      this.visitsOf = '';
      this.scrolled = {};
    },
    load: (clinic, options) => this.load(clinic, options),
  });
  private readonly menus = visitActions({
    day: this.visits,
    reload: () => this.refreshBehind(),
    visit: { FORCEBOOK: (visit) => this.force(visit) },
    appointment: { FORCEBOOK: (appointment) => this.force(appointment) },
  });

  protected view: 'times' | 'appointments' | 'visits' = 'times';
  protected readonly views = optionsOf(this.resource, {
    times: 'times_mApptN',
    appointments: 'Appointments_mApptN',
    visits: 'Visits_mApptN',
  });
  /** How far each list was scrolled when the user left it for another. */
  private scrolled: Partial<Record<typeof this.view, number>> = {};
  protected searches = false;
  /** The day of the board and of the appointments, YYYY-MM-DD; visits are always those of today. */
  protected date = dayNow();
  private today = dayNow();
  /** The day whose visits are listed. */
  private visitsOf = '';
  private loadedAt = -Infinity;

  constructor() {
    const timer = setInterval(() => this.passTime(), MINUTE);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  // What is shown

  protected get isLoaded(): boolean {
    return this.view === 'visits' ? this.visitsOf === this.today : this.board.isLoaded;
  }

  /** As the server names it in the current language, where it does. */
  protected get clinicName(): string | undefined {
    const row = this.appointments.shown[0] ?? this.visits.visits[0];
    return row?.clinicName || this.clinicDay.clinic?.clinicName;
  }

  protected get todayText(): string {
    return showDate(this.today);
  }

  protected async switchView(view: typeof this.view): Promise<void> {
    const scroller = await this.content.getScrollElement();
    this.scrolled[this.view] = scroller.scrollTop;
    this.view = view;
    afterNextRender(() => (scroller.scrollTop = this.scrolled[view] ?? 0), { injector: this.injector });
    await this.show();
  }

  protected find(typed: string): void {
    this.visits.search(typed);
    void this.content.scrollToTop();
  }

  protected async changeDate(date: string): Promise<void> {
    this.date = date;
    this.board.emptyDay();
    this.appointments.take([]);
    await this.show();
  }

  /** Loads what has come into sight, behind what it shows. */
  protected async show(): Promise<void> {
    if (!this.isLoaded) this.clinicDay.state = 'busy';
    await this.clinicDay.refresh();
  }

  /** The name shows before the day keeps a slow phone busy. */
  protected async setDr(practitioner: BoardPractitioner): Promise<void> {
    const { board } = this;
    Object.assign(board, { practitioner, day: undefined });
    // From far down a long list; the day begins with whose it is.
    void this.content.scrollToTop();
    await nextFrame();
    // Else another has been chosen by now, or a newer day has come.
    if (board.practitioner === practitioner) board.choose(practitioner);
    const isNew = this.clinicDay.refreshing || performance.now() - this.loadedAt < JUST_NOW;
    if (!isNew) void this.refreshBehind();
  }

  private refreshBehind(): Promise<void> {
    return this.clinicDay.refresh({ tell: 'log' });
  }

  private async load(clinic: Clinic, options: AskOptions): Promise<boolean> {
    this.turnToToday();
    this.resource.selectedClinic = clinic;
    const { date, today, view } = this;
    const where = { facilityId: this.resource.facilityId, clinicCode: clinic.clinicCode };
    const onDate = showDate(date, 'sent');
    const toDate = showDate(daysFrom(date, WEEK).at(-1), 'sent');
    const isToday = date === today;
    const [slots, appointments, visits, visitsToday] = await Promise.all([
      this.server.ask(getSlots, { ...where, fromDate: onDate, toDate }, options),
      this.server.ask(getAppointments, { ...where, onDate }, options),
      this.server.ask(getVisits, { ...where, onDate }, options),
      !isToday && view === 'visits'
        ? this.server.ask(
            getVisits,
            { ...where, onDate: showDate(today, 'sent') },
            { ...options, part: 'today' },
          )
        : undefined,
    ]);
    const ofToday = isToday ? visits : visitsToday;
    if (ofToday) {
      this.visits.take(ofToday.data);
      this.visitsOf = today;
    }
    // With a part of them missing, a booked patient would drop out, or their time seem free.
    const availability = slots?.data?.availability;
    const isWhole = !!availability && !!appointments && !!visits;
    if (isWhole) {
      this.loadedAt = performance.now();
      this.appointments.take(appointments.data);
      this.board.take(date, { availability, appointments: appointments.data, visits: visits.data });
    }
    return view === 'visits' ? !!ofToday : isWhole;
  }

  /** Times begin, and a board that was left on today shows the new day after midnight. */
  private passTime(): void {
    if (this.today === dayNow()) this.board.update();
    else void this.refreshBehind();
  }

  private turnToToday(): void {
    const { today } = this;
    this.today = dayNow();
    if (this.today === today) return;
    if (this.date === today) {
      this.date = this.today;
      this.board.emptyDay();
      this.appointments.take([]);
    }
    if (!this.isLoaded) this.clinicDay.state = 'busy';
  }

  // What can be done

  /** A time of today is for somebody who is here, one of another day for an appointment. */
  protected get mayBook(): boolean {
    const { regVisit, bookApt } = this.resource.permission;
    return this.date === this.today ? regVisit : bookApt;
  }

  /** An appointment that is a visit has the menu of the visit, in whatever list it is tapped. */
  protected more(row: { visit?: Visit; appointment?: Appointment }): Promise<void> {
    const { permission } = this.resource;
    const appointment = row.appointment!;
    const visit = row.visit ?? this.board.visitOf(appointment);
    if (visit) return this.menus.ofVisit(visit, offersForVisit(visit, permission, this.mayForce(visit)));
    const isToday = this.date === this.today;
    const offers = { isToday, mayForce: this.mayForce(appointment) };
    return this.menus.ofAppointment(appointment, offersForAppointment(appointment, permission, offers));
  }

  /** Somebody else can be put into the time of an entry, while its practitioner has places left for that. */
  private mayForce(row: Visit | Appointment): boolean {
    const { appointmentTime, bookingType, practitionerId } = readAppointment(row);
    const isOnBoard = this.view !== 'visits' || this.date === this.today;
    const places = this.board.find(practitionerId)?.day?.availableForcedBookingSlots;
    return this.mayBook && isOnBoard && !!appointmentTime && bookingType !== 'OBOOK' && !!places;
  }

  private async force(row: Visit | Appointment): Promise<void> {
    const entry = readAppointment(row);
    const practitioner = this.board.find(entry.practitionerId);
    if (practitioner) await this.booker.force(this.placesOf(practitioner), entry);
  }

  protected async book(place: Place): Promise<void> {
    await this.booker.book(this.placesOf(this.board.practitioner!), place);
  }

  private placesOf(practitioner: BoardPractitioner) {
    return { clinic: this.clinicDay.clinic!, date: this.date, practitioner };
  }

  protected async fulfil({ what, entry }: CardWish): Promise<void> {
    const { row, visit } = entry;
    if (what === 'menu') return this.more({ visit, appointment: row });
    const patient = patientOf(row) as PatientInfo;
    if (what === 'record') await this.opener.push(this.nav, 'PatientDetailsPage', { patient });
    else await this.opener.modal('PatientAttachment', { action: what, patientData: patient });
  }

  /** What can be begun from here for anybody. */
  protected get beginnings() {
    const { bookApt, regVisit, placeOrder } = this.resource.permission;
    const label = this.resource.label.bind(this.resource);
    return [
      { step: 'BAPT' as const, may: bookApt, icon: 'calendar-outline', text: label('book_bappt') },
      {
        step: 'VIS' as const,
        may: regVisit,
        icon: 'people-outline',
        text: label('Register_new_visit_mApptN'),
      },
      { step: 'ORD' as const, may: placeOrder, icon: 'create-outline', text: label('new_order_mQuq') },
    ].filter(({ may }) => may);
  }

  protected async open(): Promise<void> {
    const { beginnings: rows, nav } = this;
    const title = this.resource.label('begin_mApptN');
    const chosen = rows.length > 1 ? await this.choose({ title, rows, reads: (row) => row }) : rows[0];
    if (!chosen) return;
    const { clinic } = this.clinicDay;
    await this.handOff.above(nav, chosen.step, chosen.step === 'BAPT' ? { clinic } : {});
  }

  protected logout(): void {
    void this.signOut.run();
  }
}

const dayNow = () => showDate(new Date(), 'day');
