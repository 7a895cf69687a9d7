import { DestroyRef, ElementRef, inject } from '@angular/core';
import { Opener } from '../app/pages';
import type { Clinic } from '../core/records/master-calls';
import { sameKey } from '../core/server/same-key';
import { isSeen } from '../core/screen/sight';
import type { AskOptions } from '../core/server/server';
import { Resource } from '../core/state/resource';
import type { Key } from '../core/state/types';
import { store } from '../platform/store';
import type { LoadState } from '../widgets/list-state';
import { stillKnown } from './recent-clinics';

interface Lists {
  /** Nothing of the clinic before may stay. */
  empty: () => void;
  /** Loads what is in sight; tells whether the answer came. */
  load: (clinic: Clinic, options: AskOptions) => Promise<boolean>;
  /** Asks for a clinic at once where the user has looked at none yet. */
  needsClinic?: boolean;
}

/**
 * The clinic whose appointments or visits a page lists. The page makes it in a field, `new ClinicDay({ empty, load })`.
 * It begins with the clinic that the user looked at last in their facility, and loads anew whenever the page comes
 * into sight, behind what is shown: much may have changed on the pages above, or while the phone slept.
 */
export class ClinicDay {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);

  clinic?: Clinic;
  state: LoadState = 'ready';
  /** What is shown is being brought up to date. */
  refreshing = false;

  private isBehind = false;
  private facilityId?: Key;
  private isLeft = false;
  private turn = 0;

  constructor(private readonly lists: Lists) {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    page.addEventListener('ionViewWillEnter', () => void this.comeIntoSight());
    const wake = () => void (!document.hidden && isSeen(page) && this.comeIntoSight());
    document.addEventListener('visibilitychange', wake);
    inject(DestroyRef).onDestroy(() => {
      this.isLeft = true;
      document.removeEventListener('visibilitychange', wake);
    });
  }

  /** What is shown could not be brought up to date. */
  get isOutdated(): boolean {
    return this.isBehind && this.state === 'ready';
  }

  /** Lets the user choose another clinic. */
  async choose(): Promise<void> {
    const chosen = await this.opener.modal('ClinicFilter');
    if (chosen?.clinic) await this.take(chosen.clinic);
  }

  /** Loads for the first time, or after a failure. */
  async load(): Promise<void> {
    this.lists.empty();
    this.state = 'busy';
    await this.refresh();
  }

  async refresh(options: AskOptions = {}): Promise<void> {
    const turn = ++this.turn;
    this.refreshing = true;
    let came = false;
    try {
      came = !this.clinic || (await this.lists.load(this.clinic, options));
    } finally {
      // Else another list has come into sight since.
      if (turn === this.turn) {
        this.refreshing = false;
        this.isBehind = !came;
        this.state = came || this.state === 'ready' ? 'ready' : 'failed';
      }
    }
  }

  private async comeIntoSight(): Promise<void> {
    if (!sameKey(this.facilityId, this.resource.facilityId)) await this.begin();
    else if (this.state !== 'busy') await this.refresh({ tell: 'log' });
  }

  /** The user works in the facility that they chose last, wherever they looked at a clinic before. */
  private async begin(): Promise<void> {
    const { facilities, resourceId, facilityId } = this.resource;
    this.facilityId = facilityId;
    this.state = 'busy';
    const recent = stillKnown(await store.getJson(`${resourceId}_RS_CLI`), facilities);
    if (this.isLeft) return;
    const last = recent.find(({ facility, clinic }) => clinic && sameKey(facility.fId, facilityId));
    await this.take(last?.clinic);
    if (!last && this.lists.needsClinic) await this.choose();
  }

  private async take(clinic: Clinic | undefined): Promise<void> {
    this.facilityId = this.resource.facilityId;
    this.clinic = clinic;
    await this.load();
  }
}
