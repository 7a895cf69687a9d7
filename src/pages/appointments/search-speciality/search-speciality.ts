import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import dayjs from 'dayjs';
import { addIcons } from 'ionicons';
import { chevronBack, chevronForward } from 'ionicons/icons';
import { CalendarComponent } from '../../../calendar/calendar';
import { getCommonSlots, type AvailabilityRow } from '../../../core/records/appointment-calls';
import { availabilityOf, type PractitionerAvailability } from '../../../core/records/availability';
import { beforeLeaving, closer } from '../../../core/screen/leaving';
import { sameKey } from '../../../core/server/same-key';
import { pageServer, type AskOptions } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import { localName } from '../../../core/texts/labels';
import { oneLine } from '../../../core/texts/one-line';
import { Chooser, type Choosing } from '../../../widgets/chooser';
import type { LoadState } from '../../../widgets/list-state';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';
import { AvailabilityGrid, type DayChoice } from '../check-availability/availability-grid';
import { getHospitals, getSpecialities, type Hospital, type Speciality } from '../speciality-calls';
import { datesOf, hospitalsOf, withFreeSlots, type FreeHospital } from './free-days';

addIcons({ chevronBack, chevronForward });

/** Where and when a patient can be seen. */
export interface SpecialityPickResult {
  selectedSpec: Speciality;
  hospital: Hospital;
  /** YYYY-MM-DD */
  apptDate?: string;
  /** What the patient would like best, or the first day on which somebody was found free. */
  preferredDate?: string;
  /** Who is free on that day, where it was found. */
  free?: AvailabilityRow[];
  /** The free days of the practitioner; none when only day and hospital were chosen. */
  practitioner?: AvailabilityRow[];
}

const STEPS = ['speciality', 'date', 'hospital', 'practitioner'] as const;

/** Days that stand beside each other. */
const WINDOW = 4;
const MONTHS_AHEAD = 4;
const DAYS_OF_EACH = 10;

/**
 * Looks for an appointment in all hospitals: a speciality, a day, a hospital that offers it, and who is free there.
 * Step 1 asks for day and hospital alone, step 2 for a practitioner of the hospital that is given.
 */
@Component({
  selector: 'page-searchSpeciality',
  imports: [AvailabilityGrid, CalendarComponent, Chooser, ModalHeader, PAGE],
  templateUrl: './search-speciality.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './search-speciality.css',
})
export class SearchSpeciality implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  readonly close = closer<SpecialityPickResult | Speciality | Hospital>();

  /** Without it, the first row that is tapped is the result. */
  multistep?: boolean;
  step?: 1 | 2;
  speciality?: Speciality;
  /** The day that the patient would like best, YYYY-MM-DD. */
  date?: string;
  hospital?: Hospital;

  protected at: (typeof STEPS)[number] = 'speciality';
  protected specialities!: Choosing<Speciality>;
  protected hospitals!: Choosing<FreeHospital>;
  /** What is free in all hospitals, once somebody has asked for it. */
  private everywhere?: AvailabilityRow[];
  private rows: AvailabilityRow[] = [];
  protected practitioners: PractitionerAvailability[] = [];
  protected state: LoadState = 'busy';
  private availableDates: string[] = [];
  private startIndex = 0;
  /** The part of them that is in sight. */
  protected days: string[] = [];

  constructor() {
    beforeLeaving(async (way) => way === 'away' || !this.stepBack());
  }

  ngOnInit(): void {
    this.specialities = {
      title: this.resource.label('Choose_Speciality_sSpec'),
      rows: async () => (await this.server.ask(getSpecialities, {}))?.data,
      reads: ({ longDesc, specialityCode }) => ({ text: longDesc, code: specialityCode }),
      chosen: this.speciality,
    };
    if (this.step === 1) this.at = 'date';
    if (this.step === 2) void this.showPractitioners();
  }

  /** The phone's way back leads to the choice before, where one was made here. */
  private stepBack(): boolean {
    const first = this.step === 2 ? 'practitioner' : this.step === 1 ? 'date' : 'speciality';
    if (this.at === first) return false;
    this.at = STEPS[STEPS.indexOf(this.at) - 1]!;
    if (this.at === 'date') this.everywhere = undefined;
    return true;
  }

  protected get soFar(): string {
    const hospital = this.at === 'practitioner' ? this.hospital?.longName : undefined;
    return oneLine([this.speciality?.longDesc, hospital]);
  }

  protected takeSpeciality(speciality: Speciality): void {
    if (!this.multistep) return void this.close(speciality);
    this.speciality = speciality;
    this.at = 'date';
  }

  private offer(rows: Choosing<FreeHospital>['rows'], day?: string): void {
    this.hospitals = {
      title: this.resource.label('Choose_Hospital_sSpec'),
      rows,
      reads: ({ longName, shortName = longName, date }) => ({ text: shortName, detail: showDate(date) }),
      soFar: oneLine([this.speciality?.longDesc, showDate(day)]),
    };
    this.at = 'hospital';
  }

  protected takeHospital({ date = this.date, ...hospital }: FreeHospital): void {
    if (!this.multistep) return void this.close(hospital);
    this.hospital = hospital;
    this.date = date;
    if (this.step === 1) this.finish(date);
    else void this.showPractitioners();
  }

  protected onTimeSelected(day: Date): void {
    this.date = showDate(day, 'day');
    this.offer(() => this.loadHospitals(), this.date);
  }

  /** Who can see the patient first, in whatever hospital. */
  protected async checkNextAvail(): Promise<void> {
    const busy = { busy: 'show_loading_msg' } as const;
    const hospitals = await this.loadHospitals(busy);
    if (!hospitals) return;
    const ids = hospitals.map(({ facilityId }) => facilityId).join();
    const rows = ids ? await this.loadFreeDays(ids, undefined, busy) : [];
    if (!rows) return;
    if (!rows.length) return this.resource.showError(this.resource.label('nothing_free_sSpec'));
    this.everywhere = rows;
    this.offer(hospitalsOf(rows).map((hospital) => this.inLanguage(hospital)));
  }

  private async loadHospitals(options?: AskOptions): Promise<Hospital[] | undefined> {
    const { specialityCode } = this.speciality!;
    const hospitals = (await this.server.ask(getHospitals, { specialityCode }, options))?.data;
    return hospitals?.map((hospital) => this.inLanguage(hospital));
  }

  /** Only the user's facilities are known by their names in other languages. */
  private inLanguage<Known extends Hospital>(hospital: Known): Known {
    const { facilities, lang } = this.resource;
    const known = facilities.find(({ fId }) => sameKey(fId, hospital.facilityId));
    if (!known) return hospital;
    const longName = localName(hospital.longName, known.facilityLocalName?.names, lang);
    return { ...hospital, longName, shortName: longName };
  }

  private async loadFreeDays(
    facilityId: Key,
    from = showDate(new Date(), 'day'),
    options?: AskOptions,
  ): Promise<AvailabilityRow[] | undefined> {
    const sought = {
      facilityId,
      practitionerId: null,
      fromDate: showDate(from, 'sent'),
      toDate: showDate(dayjs(from).add(MONTHS_AHEAD, 'month'), 'sent'),
      specialityCode: this.speciality!.specialityCode,
      pNoOfAvailableDays: DAYS_OF_EACH,
    };
    const reply = await this.server.ask(getCommonSlots, sought, options);
    return reply && withFreeSlots(reply.data?.availability ?? []);
  }

  protected async showPractitioners(): Promise<void> {
    this.at = 'practitioner';
    this.state = 'busy';
    const { facilityId } = this.hospital!;
    const rows =
      this.everywhere?.filter((row) => sameKey(row.facilityId, facilityId)) ??
      (await this.loadFreeDays(facilityId, this.date));
    this.state = rows ? 'ready' : 'failed';
    this.rows = rows ?? [];
    this.practitioners = availabilityOf(this.rows);
    this.availableDates = datesOf(this.rows);
    this.startIndex = 0;
    this.turn(0);
  }

  protected turn(windows: number): void {
    this.startIndex += windows * WINDOW;
    this.days = this.availableDates.slice(this.startIndex, this.startIndex + WINDOW);
  }

  protected get isFirst(): boolean {
    return !this.startIndex;
  }

  protected get isLast(): boolean {
    return this.startIndex + WINDOW >= this.availableDates.length;
  }

  protected openSlots({ practitioner, day }: DayChoice): void {
    const isOfChosen = (row: AvailabilityRow) => row.practitionerId === practitioner.practId;
    this.finish(day, this.rows.filter(isOfChosen));
  }

  private finish(apptDate: string | undefined, practitioner?: AvailabilityRow[]): void {
    const { speciality: selectedSpec, hospital, date: preferredDate } = this;
    if (!selectedSpec || !hospital) return;
    const free = this.everywhere?.filter(
      ({ facilityId, date }) => sameKey(facilityId, hospital.facilityId) && date === apptDate,
    );
    void this.close({ selectedSpec, hospital, preferredDate, free, apptDate, practitioner });
  }
}
