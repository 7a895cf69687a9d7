import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { getUnbilledServices } from '../../../core/records/bill-calls';
import type { About } from '../../../core/screen/about';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { DirectServices } from '../../../flows/direct-services/direct-services';
import { HandOff } from '../../../flows/hand-off';
import { VisitStep, type PatientVisit } from '../../../flows/visit-step';
import { AboutCard } from '../../../widgets/about';
import { ChoiceBar, optionsOf, type Option } from '../../../widgets/choice-bar';
import { PAGE } from '../../../widgets/page';
import { ChargeCart } from './charge-cart';
import { OrderCart } from './order-cart';
import { PlacedOrders } from './placed-orders';

type Tab = 'PLACE' | 'CURRENT';

/** Orders for a visit, or charges services to it without an order. */
@Component({
  selector: 'page-raiseOrder',
  imports: [AboutCard, ChargeCart, ChoiceBar, DirectServices, OrderCart, PAGE, PlacedOrders, VisitStep],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './raise-order.html',
  styles: `
    app-choice-bar {
      margin: var(--space-1) var(--space-3);
    }
  `,
})
export class RaiseOrder implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly nav = inject(IonNav);
  private readonly handOff = inject(HandOff);

  /** The visit, or whose it is, when another page knows already. */
  order?: PatientVisit;
  patientId?: Key;
  /** Services are charged, not ordered. */
  isDirectCH?: boolean;

  /** The visit that was chosen, which then stays. */
  protected chosen?: PatientVisit;
  protected about?: About;
  protected tab: Tab = 'PLACE';
  protected tabs: Option<Tab>[] = [];
  /** The same visit, as a new record each time that its list is asked for. */
  protected listed?: PatientVisit;

  ngOnInit(): void {
    if (this.order) this.take(this.order);
  }

  protected get title(): string {
    return this.resource.titleOf(this.isDirectCH ? 'DIRECTSR' : 'RAISEORDRS');
  }

  protected take(chosen: PatientVisit): void {
    const { clinicName, practitionerName, visitDateTime } = chosen.encounter;
    this.chosen = chosen;
    this.about = {
      ...chosen.patient,
      detail: oneLine([clinicName, practitionerName, showDate(visitDateTime, 'dateTime')]),
    };
    this.tabs = optionsOf<Tab>(
      this.resource,
      this.isDirectCH
        ? { PLACE: 'Place_service_seg_ro', CURRENT: 'Current_service_seg_ro' }
        : { PLACE: 'New_order_seg_ro', CURRENT: 'Existing_order_seg_ro' },
    );
  }

  /** Each tap on the list loads it anew. */
  protected choose(tab: Tab): void {
    this.tab = tab;
    if (tab === 'CURRENT') this.listed = { ...this.chosen! };
  }

  /** Goes on with the bill, where there is something on it. */
  protected async bill(): Promise<void> {
    const { patient, encounter } = this.chosen!;
    const { facilityId = this.resource.facilityId, encounterId } = encounter;
    const sought = { facilityId, patientId: patient.patientId, encounterId };
    const reply = await this.server.ask(getUnbilledServices, sought, { busy: 'show_loading_msg' });
    const service = reply?.data ?? [];
    if (service.length)
      await this.handOff.over(this.nav, 'BIL', { unbilled: { patient, encounter, service } });
    else if (reply)
      this.resource.showError(this.resource.label('There_is_no_unbilled_services_for_this_encounter'));
  }
}
