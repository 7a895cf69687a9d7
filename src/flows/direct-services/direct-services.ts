import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
} from '@angular/core';
import { getUnbilledServices } from '../../core/records/bill-calls';
import { cancelDirectServices, getDirectServices } from '../../core/records/order-calls';
import { Dialogs } from '../../core/screen/dialogs';
import { pageServer } from '../../core/server/server';
import { Resource } from '../../core/state/resource';
import { showDate } from '../../core/texts/dates';
import { amountText } from '../../core/texts/money';
import { oneLine } from '../../core/texts/one-line';
import type { LoadState } from '../../widgets/list-state';
import { PAGE } from '../../widgets/page';
import { TickRow } from '../../widgets/tick-row';
import { deed } from '../deed';
import type { PatientVisit } from '../visit-step';
import { MoneyPipe } from '../../core/texts/money.pipe';
import { sumOf, withAmounts, type ChargedService } from './charged';

/**
 * The content and footer of a page that cancels what was charged to a visit without an order. What the page puts
 * inside stands above the list.
 */
@Component({
  selector: 'app-direct-services',
  imports: [MoneyPipe, PAGE, TickRow],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './direct-services.html',
  styles: `
    :host {
      display: contents;
    }
    :host[hidden] {
      display: none;
    }
  `,
})
export class DirectServices implements OnChanges {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer(() => this.chosen);
  private readonly dialogs = inject(Dialogs);
  readonly cancelling = deed(cancelDirectServices, () => this.chosen?.patient, {
    of: () => this.chosen?.encounter.encounterId,
  });

  /** Whose services they are; another record loads them anew. */
  @Input({ required: true }) chosen?: PatientVisit;
  @Output() readonly cancelled = new EventEmitter<PatientVisit>();

  protected services: ChargedService[] = [];
  protected state: LoadState = 'busy';
  protected readonly ticked = new Set<ChargedService>();

  ngOnChanges(): void {
    void this.load();
  }

  async load(): Promise<void> {
    const { chosen } = this;
    this.services = [];
    this.ticked.clear();
    if (!chosen) return;
    this.state = 'busy';
    const { episodeType } = chosen.encounter;
    const sought = this.keysOf(chosen);
    const [reply, unbilled] = await Promise.all([
      this.server.ask(getDirectServices, { ...sought, patientClass: 'OP' }),
      // Tells what the services cost; without it they can be cancelled as well.
      this.server.ask(getUnbilledServices, { ...sought, episodeType }, { tell: 'log' }),
    ]);
    this.state = reply ? 'ready' : 'failed';
    this.services = withAmounts(reply?.data ?? [], unbilled?.data ?? []);
  }

  private keysOf({ patient, encounter }: PatientVisit) {
    return {
      facilityId: encounter.facilityId ?? this.resource.facilityId,
      patientId: patient.patientId,
      encounterId: encounter.encounterId,
    };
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

  protected async cancel(): Promise<void> {
    const { chosen } = this;
    if (!chosen) return;
    const { facilityId, patientId } = this.keysOf(chosen);
    const ticked = this.services.filter((service) => this.ticked.has(service));
    const saved = await this.cancelling.do({
      facilityId,
      patientId,
      serviceDtls: ticked.map(({ moduleId, orderId, orderLineNumber }) => ({
        moduleId,
        orderId,
        orderLineNumber,
      })),
    });
    // Somebody else may have billed or cancelled one of them.
    if (saved.end === 'done' || saved.end === 'refused') void this.load();
    if (saved.end !== 'done') return;
    void this.dialogs.toast(this.resource.label('services_cancelled_dSerCan'));
    this.cancelled.emit(chosen);
  }
}
