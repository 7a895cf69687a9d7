import { Component, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { Resource } from '../../core/state/resource';
import { amountText } from '../../core/texts/money';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import type { Payment } from './payment';

/** What is due, in sight above the button that completes the payment. */
@Component({
  selector: 'app-payment-action',
  imports: [IonButton, TranslatePipe],
  template: `
    @if (payment.due !== undefined) {
      <div class="due">
        <span>{{ (payment.due < 0 ? 'to_pay_out_pay' : 'to_pay_pay') | translate }}</span>
        <span class="ltr sum">{{ resource.currency }} {{ amount }}</span>
      </div>
      @if (payment.missing; as missing) {
        <p class="soft" role="status">{{ missing | translate }}</p>
      }
    }
    <ion-button expand="block" [disabled]="!payment.mayGoOn" (click)="payment.goOn()">
      {{ payment.action | translate }}
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
    }
    .due {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      gap: var(--space-3);
    }
    .sum {
      font-size: 1.75rem;
      font-weight: 650;
      font-variant-numeric: tabular-nums;
    }
    p {
      margin: 0 0 var(--space-1);
    }
  `,
})
export class PaymentAction {
  @Input({ required: true }) payment!: Payment;
  protected readonly resource = inject(Resource);

  protected get amount(): string {
    return amountText(Math.abs(this.payment.due ?? 0));
  }
}
