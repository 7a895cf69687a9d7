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
      <p class="payable">
        {{ (payment.due < 0 ? 'to_pay_out_pay' : 'to_pay_pay') | translate }}
        <strong>{{ resource.currency }} {{ amount }}</strong>
      </p>
      <p class="missing soft" role="status">{{ payment.missing && (payment.missing | translate) }}</p>
    }
    <ion-button expand="block" [disabled]="!payment.mayGoOn" (click)="payment.goOn()">
      {{ payment.action | translate }}
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
    }
    /* Its place is kept, so that nothing moves when it comes or goes. */
    .missing {
      min-height: 1.4em;
      margin: 0 var(--space-1) var(--space-2);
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
