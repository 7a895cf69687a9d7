import { Injectable, inject } from '@angular/core';
import { Dialogs } from '../core/screen/dialogs';
import { sameKey } from '../core/server/same-key';
import { takeFacility } from '../core/state/facility-settings';
import { GeneralService } from '../core/state/general-service';
import { Resource } from '../core/state/resource';
import type { Facility } from '../core/state/types';
import { localName } from '../core/texts/labels';
import { store } from '../platform/store';
import { CashCounterCheck } from './cash-counter-check';

/** Moves the user to a facility, with all that belongs to it: functions, settings, place and cash counter. */
@Injectable({ providedIn: 'root' })
export class FacilityChange {
  private readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly cashCounterCheck = inject(CashCounterCheck);
  private readonly dialogs = inject(Dialogs);

  /** Leads the tabs that are not open back to their first pages; false where one must stay. `TabHome` sets it. */
  leaveOtherTabs = async () => true;

  /** Begins where the user last worked, with the card terminal that they use. */
  async restore(): Promise<void> {
    const user = this.resource.resourceId;
    const [recent, terminalId] = await Promise.all([
      store.getJson<{ facility?: Facility }[]>(`${user}_RS_CLI`),
      store.get(`${user}_INITSOURCE`),
    ]);
    if (terminalId) this.resource.initiatedSource = terminalId;
    const last = Array.isArray(recent) ? recent[0]?.facility?.fId : undefined;
    const { facilities, selectedFacility } = this.resource;
    const facility = facilities.find(({ fId }) => sameKey(fId, last)) ?? selectedFacility;
    if (facility) await this.use(facility);
  }

  /**
   * Takes a facility. Work on other tabs was begun at the one before: false when the user keeps that, and with it
   * the facility.
   */
  async use(facility: Facility): Promise<boolean> {
    const isAnother = !sameKey(facility.fId, this.resource.selectedFacility?.fId);
    if (isAnother && !(await this.leaveOtherTabs())) return false;
    takeFacility(this.resource, facility);
    const located = this.resource.checkLocation();
    void this.generalService.getConceptsForGroup('HOMEPAGE');
    void this.loadSettings();
    void this.cashCounterCheck.run(located);
    return true;
  }

  /** Without its settings, a facility would be worked in by the usual ones: the user hears of it. */
  private async loadSettings(): Promise<void> {
    const facility = this.resource.selectedFacility;
    const isLeft = () => facility !== this.resource.selectedFacility;
    while (!(await this.generalService.getAlternativeLan())) {
      if (isLeft()) return;
      const again = await this.dialogs.ask({
        title: localName(facility?.name, facility?.facilityLocalName?.names, this.resource.lang),
        message: this.resource.label('settings_not_loaded_home'),
        buttons: [
          { text: this.resource.label('close_modal'), value: false, cancel: true },
          { text: this.resource.label('try_again_list'), value: true },
        ],
      });
      if (!again || isLeft()) return;
    }
  }
}
