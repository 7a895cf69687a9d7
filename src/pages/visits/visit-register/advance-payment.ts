import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircle } from 'ionicons/icons';
import { shownAmount } from '../../../core/texts/money';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { MoneyPipe } from '../../../core/texts/money.pipe';
import type { Payment } from '../../../flows/payment';

addIcons({ checkmarkCircle, closeCircle });

/** What was paid in advance for the appointment, and whether it is enough. */
@Component({
  selector: 'app-advance-payment',
  imports: [MoneyPipe, IonButton, IonIcon, TranslatePipe],
  template: `
    @let advance = payment.ways.prepaid;
    <div class="sheet">
      <p class="state" [class.good]="advance.covers" role="status">
        <ion-icon [name]="advance.covers ? 'checkmark-circle' : 'close-circle'" aria-hidden="true" />
        <span>{{ 'appointment_paid_vReg' | translate }}</span>
        <strong class="ltr">{{ shownAmount(advance.found?.amount) | money }}</strong>
      </p>
      <dl>
        <dt>{{ 'Payment_reference_label_vReg' | translate }}</dt>
        <dd class="ltr">{{ advance.refNo }}</dd>
        <dt>{{ 'Transaction_number_label_vReg' | translate }}</dt>
        <dd class="ltr">{{ advance.found?.transactionId }}</dd>
        @if (payment.unused; as amount) {
          <dt>{{ 'paid_beyond_pay' | translate }}</dt>
          <dd class="ltr">{{ amount | money }}</dd>
        }
      </dl>
    </div>
    @if (payment.mode === 'ON') {
      <ion-button expand="block" fill="clear" (click)="payment.choose('CA')">
        {{ 'pay_otherwise_vReg' | translate }}
      </ion-button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './advance-payment.css',
})
export class AdvancePayment {
  @Input({ required: true }) payment!: Payment;
  protected readonly shownAmount = shownAmount;
}
