import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import type { Clinic, Speciality } from '../../../core/records/master-calls';
import { closer } from '../../../core/screen/leaving';
import { sameKey } from '../../../core/server/same-key';
import { Resource } from '../../../core/state/resource';
import type { Facility } from '../../../core/state/types';
import { localName } from '../../../core/texts/labels';
import { FacilityChange } from '../../../flows/facility-change';
import { stillKnown, withRecent, type RecentChoice } from '../../../flows/recent-clinics';
import { log } from '../../../platform/log';
import { store } from '../../../platform/store';
import { FORM } from '../../../widgets/form';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';

addIcons({ trashOutline });

/**
 * Lets the user choose the clinic that another page is to show, or one of the last five again. The facility
 * changes with the clinic, and only when it is taken.
 */
@Component({
  selector: 'page-clinic-filter',
  imports: [FORM, ModalHeader, PAGE],
  templateUrl: './clinic-filter.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './clinic-filter.css',
})
export class ClinicFilter implements OnInit {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly facilityChange = inject(FacilityChange);

  static readonly isSheet = true;
  readonly close = closer<RecentChoice>();

  /** Specialities instead of clinics. */
  fromSpec?: boolean;
  /** The page below belongs to the selected facility: no other can be chosen. */
  onlyHere?: boolean;

  protected facility?: Facility;
  protected recent: RecentChoice[] = [];

  async ngOnInit(): Promise<void> {
    const { facilities, selectedFacility } = this.resource;
    this.facility = selectedFacility;
    this.recent = stillKnown(await store.getJson(this.key), facilities);
  }

  protected get shown(): RecentChoice[] {
    return this.onlyHere ? this.recent.filter(({ facility }) => this.isHere(facility)) : this.recent;
  }

  protected nameOf(facility?: Facility): string {
    return localName(facility?.name, facility?.facilityLocalName?.names, this.resource.lang);
  }

  protected async selectFacility(): Promise<void> {
    const params = { fArray: this.resource.facilities, fId: this.facility?.fId };
    const facility = (await this.opener.modal('SelectFacility', params)) as Facility | undefined;
    if (facility) this.facility = facility;
  }

  protected async setClinic(): Promise<void> {
    const { facility, fromSpec } = this;
    const picked = await this.opener.modal('SearchClinic', { facilityId: facility?.fId, fromSpec });
    if (!facility || !picked || 'close' in picked) return;
    await this.take(
      fromSpec ? { facility, speciality: picked as Speciality } : { facility, clinic: picked as Clinic },
    );
  }

  /** Takes a choice, new or recent, with its facility. */
  protected async take(choice: RecentChoice): Promise<void> {
    if (!this.isHere(choice.facility) && !(await this.facilityChange.use(choice.facility))) return;
    this.keep(withRecent(this.recent, choice));
    await this.close(choice);
  }

  protected removeRecent(choice: RecentChoice): void {
    this.keep(this.recent.filter((other) => other !== choice));
  }

  private get key(): string {
    return `${this.resource.resourceId}${this.fromSpec ? '_RS_SPEC' : '_RS_CLI'}`;
  }

  private keep(list: RecentChoice[]): void {
    this.recent = list;
    // A phone without room for the list still changes the clinic.
    store
      .set(this.key, JSON.stringify(list))
      .catch((failure) => log('The recent clinics could not be kept', failure));
  }

  private isHere({ fId }: Facility): boolean {
    return sameKey(fId, this.resource.selectedFacility?.fId);
  }
}
