import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import type { About } from '../../../core/screen/about';
import { beforeLosing, closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { LabelKey } from '../../../core/texts/labels';
import { sum } from '../../../core/texts/money';
import { oneLine } from '../../../core/texts/one-line';
import { discountTypes } from '../../../flows/payment/discount';
import { payableOf, type DiscountType } from '../../../flows/payment/sums';
import { AboutCard } from '../../../widgets/about';
import { ChoiceBar, optionsOf } from '../../../widgets/choice-bar';
import { FORM } from '../../../widgets/form';
import type { Form } from '../../../widgets/form/form';
import { ModalHeader } from '../../../widgets/modal-header';
import { PAGE } from '../../../widgets/page';
import { Payable } from '../../../widgets/payable';
import { Total } from '../../../widgets/total';
import {
  leftOn,
  mayDiscount,
  problemOf,
  takenOff,
  type DiscountWish,
  type Entries,
} from '../op-bill/discounts';
import { MoneyPipe } from '../../../core/texts/money.pipe';
import { leftOf, linesOf, type Group, type Line } from '../op-bill/services';

type ServiceWise = 'GRP' | 'ITM';

/** Discounts on groups of services in percent, or on single services; the amount to pay follows each key. */
@Component({
  selector: 'page-applyDiscountModal',
  imports: [MoneyPipe, AboutCard, ChoiceBar, FORM, ModalHeader, PAGE, Payable, Total],
  templateUrl: './apply-discount-modal.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrls: ['../../../widgets/bill-lines.css', './apply-discount-modal.css'],
})
export class ApplyDiscountModalPage implements OnInit {
  protected readonly resource = inject(Resource);
  readonly close = closer<Omit<DiscountWish, 'reason'>>();

  selectedWise!: ServiceWise;
  selectedService!: readonly Group[];
  /** Whose bill it is. */
  about!: About;
  /** What was given before. */
  entries?: Entries;
  /** What the patient's deposit may cover. */
  deposit? = 0;

  /** Only what a discount may be given on. */
  protected groups: readonly Group[] = [];
  /** The service whose field is open: hundreds of fields would make each key slow. */
  protected opened?: Line;
  protected typed: Record<ServiceWise, Entries> = { GRP: {}, ITM: {} };
  protected taken: Record<string, number> = {};

  protected readonly modes = optionsOf(this.resource, { GRP: 'Grp_wise_seg', ITM: 'Itm_wise_seg' });
  protected readonly types = discountTypes(this.resource);

  private isTyped = false;

  constructor() {
    beforeLosing(
      () => this.isTyped,
      () => this.about,
    );
  }

  ngOnInit(): void {
    this.groups = this.selectedService
      .map((group) => ({ ...group, lines: group.lines.filter(mayDiscount) }))
      .filter(({ lines }) => lines.length);
    this.typed[this.selectedWise] = { ...this.entries };
    this.changeOnSegment(this.selectedWise);
  }

  protected changeOnSegment(wise: ServiceWise): void {
    this.selectedWise = wise;
    this.calculate();
  }

  /** Takes what is typed for a group or service. */
  protected set(key: string, type: DiscountType, value: string): void {
    this.typed[this.selectedWise][key] = { type, value };
    this.isTyped = true;
    this.calculate();
  }

  private calculate(): void {
    this.taken = takenOff(this.groups, this.selectedWise, this.typed[this.selectedWise]);
  }

  protected get sums() {
    const discount = sum(Object.values(this.taken));
    const charge = leftOn(linesOf(this.selectedService));
    return payableOf(charge, { discount, deposit: this.deposit, rounding: this.resource.billRounding });
  }

  protected typeOf({ key }: Line): DiscountType {
    return this.typed.ITM[key]?.type ?? 'P';
  }

  protected problemOf(line: Line): LabelKey | undefined {
    return problemOf(leftOf(line), this.typed.ITM[line.key]);
  }

  protected takenOn({ lines }: Group): number {
    return sum(lines.map(({ key }) => this.taken[key] ?? 0));
  }

  protected namesOf({ lines }: Group): string {
    return oneLine(lines.map(({ service }) => service.serviceDesc));
  }

  protected readonly percentProblem = (typed: string): LabelKey | undefined =>
    problemOf(0, { type: 'P', value: typed });

  protected applyDiscount(form: Form): void {
    const wrong = this.selectedWise === 'ITM' && linesOf(this.groups).find((line) => this.problemOf(line));
    if (wrong) {
      this.opened = wrong;
      // Its field comes with the next turn.
      setTimeout(() => form.check());
    } else if (form.check()) {
      void this.close({ wise: this.selectedWise, entries: this.typed[this.selectedWise] });
    }
  }

  protected readonly leftOf = leftOf;
  protected readonly leftOn = leftOn;
}
