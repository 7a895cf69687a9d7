import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { Opener } from '../../../app/pages';
import { getSlots } from '../../../core/records/appointment-calls';
import { availabilityOf, type PractitionerAvailability } from '../../../core/records/availability';
import type { Clinic } from '../../../core/records/master-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { closer } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { localName } from '../../../core/texts/labels';
import { ChoiceBar, optionsOf } from '../../../widgets/choice-bar';
import { FORM } from '../../../widgets/form';
import type { LoadState } from '../../../widgets/list-state';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';
import { AvailabilityGrid } from './availability-grid';
import { PractitionerList } from './practitioner-list';
import { daysOf, lastAfter, rangeWith, weekFrom, type Range } from './range';

export interface AvailabilityChoice {
  clinic: Clinic;
  practitioner: PractitionerAvailability;
  /** YYYY-MM-DD; none when only the practitioner was chosen. */
  slotDate?: string;
}

/** Who of a clinic has time, and when; closes with the practitioner and the day that were tapped. */
@Component({
  selector: 'page-check-availability',
  imports: [AvailabilityGrid, ChoiceBar, FORM, ModalHeader, PAGE, PractitionerList],
  templateUrl: './check-availability.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './check-availability.css',
})
export class CheckAvailability implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);

  readonly close = closer<AvailabilityChoice>();

  clinic?: Clinic;
  /** For a visit of today, in the selected facility. */
  fromVisit?: boolean;
  /** The day to begin with, YYYY-MM-DD; one that has passed gives way to today. */
  date?: string;

  protected readonly today = showDate(new Date(), 'day');
  protected range: Range = weekFrom(this.today);
  protected days = daysOf(this.range);
  protected practitioners: PractitionerAvailability[] = [];
  protected state: LoadState = 'busy';
  protected view: 'days' | 'practitioners' = 'days';
  protected readonly views = optionsOf(this.resource, {
    days: 'by_day_cAvail',
    practitioners: 'by_practitioner_cAvail',
  });

  ngOnInit(): void {
    if (this.fromVisit) this.range = { from: this.today, to: this.today };
    else if (this.date && this.date > this.today) this.range = weekFrom(this.date);
    if (this.clinic) void this.getScheduleAvail();
  }

  protected get facilityName(): string {
    const { selectedFacility: facility, lang } = this.resource;
    return localName(facility?.name, facility?.facilityLocalName?.names, lang);
  }

  protected get last(): string {
    return lastAfter(this.range.from);
  }

  protected async getScheduleAvail(): Promise<void> {
    const { clinic, range } = this;
    const { facilityId } = this.resource;
    if (!clinic || !facilityId) return;
    this.days = daysOf(range);
    this.practitioners = [];
    this.state = 'busy';
    const reply = await this.server.ask(getSlots, {
      facilityId,
      clinicCode: clinic.clinicCode,
      fromDate: showDate(range.from, 'sent'),
      toDate: showDate(range.to, 'sent'),
    });
    const rows = reply?.data?.availability;
    this.practitioners = availabilityOf(rows, range.from);
    this.state = rows ? 'ready' : 'failed';
  }

  protected changeDate(change: Partial<Range>): void {
    const range = rangeWith(this.range, change);
    if (!range) {
      void this.dialogs.toast(this.resource.label('Please_select_future_date_cAvail'), 4000);
      return;
    }
    this.range = range;
    void this.getScheduleAvail();
  }

  protected async openClinicFilter(): Promise<void> {
    const choice = await this.opener.modal('ClinicFilter', { onlyHere: this.fromVisit });
    if (!choice?.clinic) return;
    this.clinic = choice.clinic;
    await this.getScheduleAvail();
  }

  protected choose(practitioner: PractitionerAvailability, slotDate?: string): void {
    if (this.clinic) void this.close({ clinic: this.clinic, practitioner, slotDate });
  }
}
