import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { closeCircleOutline } from 'ionicons/icons';
import { Resource } from '../../core/state/resource';
import type { LabelKey } from '../../core/texts/labels';
import { hundredths, readAmount, type Amount } from '../../core/texts/money';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { ChoiceBar } from '../../widgets/choice-bar';
import { FORM } from '../../widgets/form';
import { reasonChooser } from '../choose-reason';
import { discountOf, discountProblem, discountTypes, type Discount } from './discount';
import type { Payment } from './payment';
import { MoneyPipe } from '../../core/texts/money.pipe';
import type { DiscountType } from './sums';

addIcons({ closeCircleOutline });

/**
 * A discount on a charge, in percent or as an amount, with its reason:
 * `<app-discount-entry [charge]="charge" [(discount)]="discount" [payment]="payment" />`. What is typed counts once
 * it is applied; too much of it keeps the payment from being completed. A page that takes another charge drops the
 * discount: `this.discount = undefined`.
 */
@Component({
  selector: 'app-discount-entry',
  imports: [MoneyPipe, ChoiceBar, FORM, IonButton, IonIcon, TranslatePipe],
  templateUrl: './discount-entry.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './discount-entry.css',
})
export class DiscountEntry implements OnInit, OnDestroy {
  @Input({ required: true }) charge!: Amount;
  @Input({ required: true }) payment!: Payment;
  @Input() discount?: Discount;
  @Output() readonly discountChange = new EventEmitter<Discount | undefined>();

  protected readonly resource = inject(Resource);
  private readonly chooseReason = reasonChooser('discountReason');
  protected readonly types = discountTypes(this.resource);
  /** Most patients get none: the entry stays out of the way until it is wanted. */
  protected isOpen = false;
  protected type: DiscountType = 'P';
  protected typed = '';

  readonly problem = (): LabelKey | undefined =>
    this.discount ? undefined : discountProblem(hundredths(this.charge), this.type, this.typed);

  ngOnInit(): void {
    this.payment.obstacles.add(this.problem);
  }

  ngOnDestroy(): void {
    this.payment.obstacles.delete(this.problem);
  }

  protected get mayApply(): boolean {
    return !!readAmount(this.typed) && !this.problem();
  }

  protected async apply(): Promise<void> {
    const reason = await this.chooseReason('discountReason', { about: this.payment.payer });
    if (!reason || !(await this.payment.release())) return;
    this.discountChange.emit(discountOf(hundredths(this.charge), this.type, this.typed, reason));
    this.typed = '';
    this.isOpen = false;
  }

  protected async clear(): Promise<void> {
    if (await this.payment.release()) this.discountChange.emit(undefined);
  }
}
