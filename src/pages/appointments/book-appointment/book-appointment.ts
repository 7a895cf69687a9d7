import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  type OnInit,
} from '@angular/core';
import { IonNav } from '@ionic/angular';
import { Opener } from '../../../app/pages';
import { readAppointment, type Appointment, type BookingType } from '../../../core/records/appointment';
import {
  confirmAppointment,
  getAppointments,
  getSlots,
  type BookingResult,
} from '../../../core/records/appointment-calls';
import {
  availabilityOf,
  type AvailabilityDay,
  type PractitionerAvailability,
} from '../../../core/records/availability';
import type { Clinic } from '../../../core/records/master-calls';
import type { Person } from '../../../core/records/patient';
import { findPatients } from '../../../core/records/patient-calls';
import { beforeLeaving, closer, discarder, type WayOut } from '../../../core/screen/leaving';
import { sameKey } from '../../../core/server/same-key';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import type { LabelKey } from '../../../core/texts/labels';
import { oneLine } from '../../../core/texts/one-line';
import { Clinics } from '../../../flows/clinics';
import { Pickers } from '../../../flows/pick';
import { FORM } from '../../../widgets/form';
import type { LoadState } from '../../../widgets/list-state';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';
import { StepHeading, type StepState } from '../../../widgets/step-heading';
import { booker } from '../booker';
import type { AvailabilityChoice } from '../check-availability/check-availability';
import {
  bookingFrom,
  doneSteps,
  momentOf,
  nextStep,
  offeredDays,
  onWorkingDay,
  requestOf,
  whileFree,
  withoutTime,
  type Booking,
  type BookingParams,
  type StepName,
} from './booking';
import { BookingPatient } from './booking-patient';
import { BookingResultCard } from './booking-result';
import { BookingTime } from './booking-time';
import { newPatient, type PatientKind } from './new-patient';

/** Books an appointment, or moves one: clinic, practitioner and visit type, then the time, then the patient. */
@Component({
  selector: 'page-book-appointment',
  imports: [BookingPatient, BookingResultCard, BookingTime, FORM, PAGE, PatientCard, StepHeading],
  templateUrl: './book-appointment.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './book-appointment.css',
})
export class BookAppointment implements OnInit, BookingParams {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer(() => this.booking.practitioner);
  private readonly opener = inject(Opener);
  private readonly pickers = inject(Pickers);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** None when the page opened over another one. */
  private readonly nav = inject(IonNav, { optional: true });

  readonly close = closer<BookingResult>();
  private readonly mayDiscard = discarder(() => this.booking.patient);
  protected readonly bookings = booker(
    confirmAppointment,
    () => this.booking.patient,
    async ({ facilityId, clinicCode, date }) => {
      const day = { facilityId, clinicCode, onDate: showDate(date, 'sent') };
      return (await this.server.ask(getAppointments, day, { busy: 'booking_bappt', tell: 'log' }))?.data;
    },
  );

  /** A booking that comes back from the patient search. */
  aptData?: Booking;
  /** The appointment to move. */
  reschedule?: Appointment;
  // A place in the diary.
  clinic?: Clinic;
  selectedDr?: PractitionerAvailability;
  selectedDate?: string;
  time?: string;
  bookingType?: BookingType;
  patientInfo?: Person;
  /** A patient who was just registered. */
  patientId?: Key;
  // Openers that wait for the appointment say so; it reaches all of them.
  from?: 'VISIT';
  fromVisit?: 'VISIT';

  protected booking: Booking = {};
  /** The opener knows the patient: they stay in sight, and nobody else can be booked for. */
  protected isGiven = false;
  /** A step that is done and open again. */
  protected editing?: StepName;
  protected days: string[] = [];
  protected workdays: AvailabilityDay[] = [];
  protected slots: LoadState = 'busy';
  /** The time that was chosen and has gone since. */
  protected lost?: string;
  protected kind: PatientKind = 'O';
  protected readonly details = newPatient();
  protected result?: BookingResult;

  /** The user has chosen a time or a patient, which a way back would lose. */
  private hasWork = false;
  /** Whoever goes back at once may still see the first picker open. */
  private gone = false;

  constructor() {
    inject(Clinics).prepare(this.resource.facilityId);
    inject(DestroyRef).onDestroy(() => (this.gone = true));
    beforeLeaving((way) => this.mayLeave(way));
  }

  ngOnInit(): void {
    this.reschedule &&= readAppointment(this.reschedule);
    this.booking = bookingFrom(this);
    this.hasWork = !!this.aptData;
    this.isGiven = !this.aptData && !!this.booking.patient;
    void this.start();
  }

  protected get open(): StepName | undefined {
    return this.editing ?? nextStep(this.booking);
  }

  protected get whereLine(): string {
    return oneLine([this.booking.clinic?.clinicName, this.booking.type?.visitTypeName]);
  }

  protected get moment(): string {
    return momentOf(this.booking);
  }

  protected get title(): string {
    if (this.reschedule) return this.resource.label('title_move_bappt');
    return this.resource.titleOf('QMAPPTBK');
  }

  protected get bookLabel(): LabelKey {
    return this.reschedule ? 'move_bappt' : 'book_bappt';
  }

  /** When an appointment was before it moves. */
  protected get before(): string | undefined {
    if (!this.reschedule) return undefined;
    const { appointmentDate: date, appointmentTime: time } = this.reschedule;
    return momentOf({ date, time });
  }

  protected stateOf(step: StepName): StepState {
    if (step === this.open) return 'open';
    return doneSteps(this.booking)[step] ? 'done' : 'todo';
  }

  private get isForVisit(): boolean {
    return !this.nav;
  }

  private async start(): Promise<void> {
    if (this.patientId && !this.booking.patient) await this.loadPatient(this.patientId);
    if (this.open === 'when') await this.loadSlots();
    else if (this.open !== 'where') return;
    else if (this.booking.practitioner) await this.selectType();
    else await this.openAvailability();
  }

  private async loadPatient(patientId: Key): Promise<void> {
    const reply = await this.server.ask(findPatients, { key: String(patientId) }, { busy: 'searching_srh' });
    // What is one patient's identifier may be another one's number.
    this.booking.patient = reply?.data?.find((patient) => sameKey(patient.patientId, patientId));
    this.isGiven = !!this.booking.patient;
  }

  protected async selectClinic(): Promise<void> {
    const { facilityId } = this.resource;
    const clinic = await this.pickers.clinic('clinic', { facilityId, chosen: this.booking.clinic });
    if (!clinic || this.gone) return;
    this.takeClinic(clinic);
    await this.openAvailability();
  }

  protected async openAvailability(): Promise<void> {
    const { clinic, patient } = this.booking;
    if (!clinic) return this.selectClinic();
    const { facilityId } = this.resource;
    const date = showDate(this.selectedDate, 'day');
    const choice = await this.opener.modal('CheckAvailability', { clinic, fromVisit: this.isForVisit, date });
    // Whoever looked at a clinic of another facility works there now, where this one is unknown.
    if (!sameKey(facilityId, this.resource.facilityId)) this.booking = { patient };
    if (!choice || this.gone) return;
    this.takePractitioner(choice);
    if (this.booking.type) await this.setClinic();
    else await this.selectType();
  }

  protected async selectType(): Promise<void> {
    const { clinic, patient } = this.booking;
    if (!clinic) return this.selectClinic();
    const type = await this.pickers.clinic('type', {
      facilityId: this.resource.facilityId,
      clinicCode: clinic.clinicCode,
      patientId: patient?.patientId,
      chosen: this.booking.type,
      soFar: oneLine([clinic.clinicName, this.booking.practitioner?.practitionerName]),
    });
    if (!type || this.gone) return;
    this.booking.type = type;
    if (doneSteps(this.booking).where) await this.setClinic();
  }

  /** Who works in one clinic, and what it offers, is nothing to another. */
  private takeClinic(clinic: Clinic): void {
    const { clinic: before, patient } = this.booking;
    if (clinic.clinicCode !== before?.clinicCode) this.booking = { clinic, patient };
  }

  private takePractitioner({ clinic, practitioner, slotDate }: AvailabilityChoice): void {
    this.takeClinic(clinic);
    const { practitionerId, practitionerName } = practitioner;
    this.booking = {
      ...withoutTime(this.booking),
      practitioner: { practitionerId, practitionerName },
      date: slotDate,
    };
  }

  /** The main button stands below the form of the open step. */
  protected submit(): void {
    this.element.querySelector('form')?.requestSubmit();
  }

  /** Clinic, practitioner and visit type are there: on to the time. */
  protected async setClinic(): Promise<void> {
    this.editing = undefined;
    await this.loadSlots();
  }

  protected async edit(step: StepName): Promise<void> {
    this.editing = step;
    if (step === 'when') await this.loadSlots();
  }

  protected async loadSlots(): Promise<void> {
    const { facilityId } = this.resource;
    const { clinic, practitioner, date } = this.booking;
    if (!facilityId || !clinic || !practitioner) return;
    this.days = this.isForVisit ? [showDate(new Date(), 'day')] : offeredDays(date);
    this.workdays = [];
    this.slots = 'busy';
    const reply = await this.server.ask(getSlots, {
      facilityId,
      clinicCode: clinic.clinicCode,
      practitionerId: practitioner.practitionerId,
      fromDate: showDate(this.days[0], 'sent'),
      toDate: showDate(this.days.at(-1), 'sent'),
    });
    const rows = reply?.data?.availability;
    this.slots = rows ? 'ready' : 'failed';
    if (!rows) return;
    this.workdays = availabilityOf(rows)[0]?.availDays ?? [];
    const { time } = this.booking;
    this.booking = whileFree(onWorkingDay(this.booking, this.workdays), this.workdays);
    this.lost = this.booking.time ? undefined : time;
  }

  protected setDate(date: string): void {
    this.booking = { ...withoutTime(this.booking), date };
    this.lost = undefined;
  }

  /** Takes a free slot, or without one a place on top of a full day. */
  protected setSlot(time?: string): void {
    this.booking = { ...this.booking, time, bookingType: time ? 'NBOOK' : 'OBOOK' };
    this.hasWork = true;
    this.lost = undefined;
    this.editing = undefined;
  }

  /** Somebody found is looked at before the booking; what was just typed need not be. */
  protected async setPatient(patient: Person): Promise<void> {
    this.booking.patient = patient;
    this.hasWork = true;
    this.editing = undefined;
    if (!patient.patientId) await this.confirm();
  }

  /** The record of whom it is about; whoever is new has none. */
  protected async goDemographic(): Promise<void> {
    const { patientId } = this.booking.patient ?? {};
    if (!patientId) return;
    const params = { patient: { ...this.booking.patient, patientId } };
    if (this.nav) await this.opener.push(this.nav, 'PatientDetailsPage', params);
    else await this.opener.modal('PatientDetailsPage', params);
  }

  /** The way back from the search finds the booking as it stands; a chosen patient brings it along. */
  protected async launchSearch(): Promise<void> {
    const next = { step: 'BAPT' as const, scope: { aptData: { ...this.booking } } };
    if (this.nav) await this.opener.push(this.nav, 'Search', { next });
  }

  protected async confirm(): Promise<void> {
    const { facilityId } = this.resource;
    if (!facilityId || this.open) return;
    const booked = await this.bookings.book(
      requestOf(this.booking, facilityId, this.reschedule?.appointmentNo),
    );
    if (booked === 'running') return;
    this.result = booked;
    if (!booked && !this.bookings.isUnclear) await this.loadSlots();
  }

  /** Back to the page below, which may go on with the appointment. */
  protected leave(): void {
    void this.close(this.result);
  }

  /** The way back from a result goes on with it, and from a step that was opened again to the others. */
  private async mayLeave(way: WayOut): Promise<boolean> {
    if (this.result && way === 'away') return true;
    if (this.result) {
      this.leave();
      return false;
    }
    // That has been asked already.
    if (this.bookings.isUnclear) return true;
    if (!this.editing || way === 'away') return !this.hasWork || this.mayDiscard();
    this.editing = undefined;
    return false;
  }
}
