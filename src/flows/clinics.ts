import { Injectable, inject } from '@angular/core';
import { Server } from '../core/server/server';
import { Resource } from '../core/state/resource';
import type { Key } from '../core/state/types';
import { listClinics, type Clinic } from '../core/records/master-calls';

/** The clinics of facilities, which are asked for once in a shift; a page that will need them begins early. */
@Injectable({ providedIn: 'root' })
export class Clinics {
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly coming = new Map<string, Promise<unknown>>();

  /** The list, when it is there or on its way; else the page has to ask, and to tell of trouble. */
  async known(facilityId?: Key): Promise<readonly Clinic[] | undefined> {
    const key = this.keyOf(facilityId);
    await this.coming.get(key);
    return this.resource.keptLists.get(key) as readonly Clinic[] | undefined;
  }

  keep(facilityId: Key | undefined, clinics: readonly Clinic[] = []): void {
    if (clinics.length) this.resource.keptLists.set(this.keyOf(facilityId), clinics);
  }

  /** Loads them ahead; nobody waits for it yet. */
  prepare(facilityId: Key): void {
    const key = this.keyOf(facilityId);
    if (!facilityId || this.coming.has(key) || this.resource.keptLists.has(key)) return;
    const load = this.server
      .ask(listClinics, { facilityId }, { tell: 'log' })
      .then((reply) => this.keep(facilityId, reply?.data))
      .finally(() => this.coming.delete(key));
    this.coming.set(key, load);
  }

  private keyOf(facilityId?: Key): string {
    return [listClinics.path, facilityId, this.resource.lang].join();
  }
}
