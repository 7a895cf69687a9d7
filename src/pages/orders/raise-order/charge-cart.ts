import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnDestroy,
} from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { getDirectCharges, placeDirectServices } from '../../../core/records/order-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLosing } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { LocalPicklistTranslatePipe } from '../../../core/texts/local-picklist-translate.pipe';
import { shownAmount } from '../../../core/texts/money';
import { deed } from '../../../flows/deed';
import type { PatientVisit } from '../../../flows/visit-step';
import { TextField } from '../../../widgets/form/text-field';
import { PAGE } from '../../../widgets/page';
import { MoneyPipe } from '../../../core/texts/money.pipe';
import {
  addCharges,
  isComplete,
  isQuantity,
  linesOf,
  placedOf,
  takeCharges,
  totalsOf,
  type DirectCharge,
} from '../charges';

addIcons({ trashOutline });

const KINDS = [
  { kind: 'SER', title: 'Service_dModal' },
  { kind: 'PAN', title: 'Panel_dModal' },
] as const;

/** How long somebody types before their entry is priced, in milliseconds. */
const PAUSE = 1000;

/** Services that are about to be charged to a visit without an order. */
@Component({
  selector: 'app-charge-cart',
  imports: [IonSpinner, MoneyPipe, LocalPicklistTranslatePipe, PAGE, TextField],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './charge-cart.html',
  styleUrls: ['./block.css', './charge-cart.css'],
})
export class ChargeCart implements OnDestroy {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly opener = inject(Opener);
  private readonly dialogs = inject(Dialogs);
  protected readonly placing = deed(placeDirectServices, () => this.visit.patient, {
    of: ({ encounterId }) => encounterId,
  });
  protected readonly shownAmount = shownAmount;

  @Input({ required: true }) visit!: PatientVisit;
  @Output() readonly placed = new EventEmitter<void>();

  protected cart: DirectCharge[] = [];
  /** A price is on its way, or soon will be. */
  protected isPricing = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    beforeLosing(
      () => this.cart.length > 0 && !this.placing.isUnclear,
      () => this.visit.patient,
    );
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  private get keys() {
    const { patient, encounter } = this.visit;
    return {
      facilityId: encounter.facilityId ?? this.resource.facilityId,
      patientId: patient.patientId,
      encounterId: encounter.encounterId,
      patientClass: 'OP' as const,
    };
  }

  protected get groups() {
    return KINDS.map((group) => ({
      ...group,
      rows: this.cart.filter(({ kind }) => kind === group.kind),
    })).filter(({ rows }) => rows.length);
  }

  protected get totals() {
    return totalsOf(this.cart);
  }

  protected get isComplete(): boolean {
    return this.cart.every(isComplete);
  }

  protected readonly quantityError = (typed: string) => (isQuantity(typed) ? undefined : 'quantity_error_ro');

  protected async add(): Promise<void> {
    const picked = await this.opener.modal('DirectivesModal', {
      directCharges: true,
      about: this.visit.patient,
    });
    if (!picked?.charges?.length) return;
    this.cart = addCharges(this.cart, picked.charges);
    await this.price();
  }

  protected remove(row: DirectCharge): void {
    this.cart = this.cart.filter((each) => each !== row);
  }

  /** Prices what is typed, once it is typed; until then there is no price. */
  protected priceLater(): void {
    clearTimeout(this.timer);
    for (const row of this.cart) row.charged = undefined;
    this.isPricing = true;
    this.timer = setTimeout(() => void this.price(), PAUSE);
  }

  protected async price(): Promise<void> {
    clearTimeout(this.timer);
    const asked = this.cart.filter(isComplete);
    this.isPricing = asked.length > 0;
    if (!this.isPricing) return;
    const serviceDtls = linesOf(asked);
    const reply = await this.server.ask(getDirectCharges, { ...this.keys, serviceDtls });
    // Something else was typed since.
    if (JSON.stringify(linesOf(asked)) !== JSON.stringify(serviceDtls)) return;
    this.isPricing = false;
    if (reply) takeCharges(asked, reply.data ?? []);
  }

  protected async place(): Promise<void> {
    const saved = await this.placing.do({ ...this.keys, serviceDtls: placedOf(this.cart) });
    if (saved.end !== 'done') return;
    const { serviceDtls } = saved.sent;
    this.cart = this.cart.filter(({ code }) => !serviceDtls.some(({ serviceCode }) => serviceCode === code));
    void this.dialogs.toast(this.resource.label('charges_placed_ro'));
    // What was not sent yet stays in sight.
    if (!this.cart.length) this.placed.emit();
  }
}
