import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { getUnbilledServices } from '../../../core/records/bill-calls';
import { cancelDirectServices, getDirectServices } from '../../../core/records/order-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { amountText } from '../../../core/texts/money';
import { deed } from '../../../flows/deed';
import { HandOff } from '../../../flows/hand-off';
import { VisitStep, type PatientVisit } from '../../../flows/visit-step';
import type { LoadState } from '../../../widgets/list-state';
import { PAGE } from '../../../widgets/page';
import { StepHeading } from '../../../widgets/step-heading';
import { TickRow } from '../tick-row';
import { sumOf, withAmounts, type ChargedService } from './charged';

/** Cancels services that were charged to a visit without an order, and leads on to its bill. */
@Component({
  selector: 'page-directServiceCancel',
  imports: [PAGE, StepHeading, TickRow, VisitStep],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './direct-service-cancel.html',
})
export class DirectServiceCancel implements OnInit {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(IonNav);
  private readonly handOff = inject(HandOff);
  protected readonly cancelling = deed(cancelDirectServices, () => this.chosen?.patient);

  /** Whose services they are, when another page knows already; or the visit itself. */
  patientId?: Key;
  cancel?: PatientVisit;

  protected chosen?: PatientVisit;
  protected services: ChargedService[] = [];
  protected state: LoadState = 'busy';
  protected readonly ticked = new Set<ChargedService>();

  ngOnInit(): void {
    if (this.cancel) void this.take(this.cancel);
  }

  protected get title(): string {
    return this.resource.titleOf('CANCELDIRCHR');
  }

  protected async take(chosen: PatientVisit): Promise<void> {
    this.chosen = chosen;
    await this.load();
  }

  protected leavePatient(): void {
    this.chosen = undefined;
    this.services = [];
    this.ticked.clear();
  }

  protected async load(): Promise<void> {
    const { chosen } = this;
    if (!chosen) return;
    this.state = 'busy';
    this.services = [];
    this.ticked.clear();
    const { patientId, encounterId, episodeType } = chosen.encounter;
    const sought = { facilityId: this.facilityId, patientId, encounterId };
    const [reply, unbilled] = await Promise.all([
      this.server.ask(getDirectServices, { ...sought, patientClass: 'OP' }),
      // Tells what the services cost; without it they can be cancelled as well.
      this.server.ask(getUnbilledServices, { ...sought, episodeType }, { tell: 'log' }),
    ]);
    if (chosen !== this.chosen) return;
    this.state = reply ? 'ready' : 'failed';
    this.services = withAmounts(reply?.data ?? [], unbilled?.data ?? []);
  }

  protected detailOf({ orderId, chargeDate }: ChargedService): string {
    return oneLine([`${this.resource.label('Order_id_dSerCan')} ${orderId}`, showDate(chargeDate)]);
  }

  protected toggle(service: ChargedService): void {
    if (!this.ticked.delete(service)) this.ticked.add(service);
  }

  /** What the ticked services would have cost, when that is known. */
  protected get sum(): string | undefined {
    const sum = sumOf([...this.ticked]);
    return sum === undefined ? undefined : amountText(sum);
  }

  protected async cancelServices(): Promise<void> {
    const { chosen } = this;
    if (!chosen) return;
    const cancelled = this.services.filter((service) => this.ticked.has(service));
    const saved = await this.cancelling.do({
      facilityId: this.facilityId,
      patientId: chosen.patient.patientId,
      serviceDtls: cancelled.map(({ moduleId, orderId, orderLineNumber }) => ({
        moduleId,
        orderId,
        orderLineNumber,
      })),
    });
    // Somebody else may have billed or cancelled one of them.
    if (saved.end === 'refused') await this.load();
    if (saved.end !== 'done') return;
    this.services = this.services.filter((service) => !this.ticked.has(service));
    this.ticked.clear();
    void this.dialogs.toast(this.resource.label('services_cancelled_dSerCan'));
    const unbilled = { ...chosen, service: '', isCancelDirService: true } as const;
    await this.handOff.over(this.nav, 'BIL', { unbilled });
  }

  private get facilityId(): Key {
    return this.chosen?.encounter.facilityId ?? this.resource.facilityId;
  }
}
