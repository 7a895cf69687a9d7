import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle } from 'ionicons/icons';
import { MODE_NAMES, type PaymentIn } from '../../../core/records/payment';
import { Resource } from '../../../core/state/resource';
import { shownAmount } from '../../../core/texts/money';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import type { LabelKey } from '../../../core/texts/labels';
import type { NewVisit } from './new-visit';

addIcons({ checkmarkCircle });

/** How the new visit was billed and paid. */
@Component({
  selector: 'app-visit-result',
  imports: [IonIcon, TranslatePipe],
  template: `
    @let created = visit.created!;
    <div class="sheet">
      <p class="state good" role="status">
        <ion-icon name="checkmark-circle" aria-hidden="true" />
        {{ 'visit_created_vReg' | translate }}
      </p>
      <dl>
        <dt>{{ 'paid_opBl' | translate }}</dt>
        <dd class="amount ltr">{{ resource.currency }} {{ shownAmount(created.paidAmount) }}</dd>
        @if (mode; as mode) {
          <dt>{{ 'mode_of_payment_label_vReg' | translate }}</dt>
          <dd>{{ mode | translate }}</dd>
        }
        @if (advance; as paid) {
          <dt>{{ 'Payment_reference_label_vReg' | translate }}</dt>
          <dd class="ltr">{{ paid.settlementDocRef || '-' }}</dd>
          <dt>{{ 'Transaction_number_label_vReg' | translate }}</dt>
          <dd class="ltr">{{ paid.transactionId || '-' }}</dd>
        }
        <dt>{{ 'bill_number_vReg' | translate }}</dt>
        <dd class="ltr">{{ created.billNo }}</dd>
        <dt>{{ 'charge_vReg' | translate }}</dt>
        <dd class="ltr">{{ resource.currency }} {{ shownAmount(created.billAmount) }}</dd>
      </dl>
    </div>
    @if (created.encounterId && resource.permission.placeOrder) {
      <div class="sheet">
        <button type="button" class="row onward" (click)="order.emit()">
          {{ 'raise_order_button_vReg' | translate }}
        </button>
      </div>
    }
  `,
  styleUrl: './facts.css',
})
export class VisitResult {
  @Input({ required: true }) visit!: NewVisit;
  @Output() readonly order = new EventEmitter<void>();
  protected readonly resource = inject(Resource);
  protected readonly shownAmount = shownAmount;

  protected get advance(): PaymentIn<'ON'> | undefined {
    const payment = this.visit.created?.payment;
    return payment?.paymentType === 'ON' ? payment : undefined;
  }

  /** Insured visits say so; others name the way in which they were paid, if there was anything to pay. */
  protected get mode(): LabelKey | undefined {
    const { payer, created } = this.visit;
    if (payer.type === 'O') return 'Ins_payment_label_vReg';
    const type = created?.payment.paymentType;
    if (payer.type !== 'C' || !type) return undefined;
    return MODE_NAMES[type];
  }
}
