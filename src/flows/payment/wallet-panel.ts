import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import type { Payment } from './payment';

/** The code that the patient scans, and the way back for money that could not be used. */
@Component({
  selector: 'app-wallet-panel',
  imports: [IonButton, TranslatePipe],
  template: `
    @let wallet = payment.ways.wallet;
    @if (wallet.isPaid) {
      <p class="notice waiting" role="status">
        <span
          >{{ 'wallet_paid_not_saved_pay' | translate }} <bdi>{{ payment.refusal }}</bdi></span
        >
      </p>
      @if (payment.mayRefund) {
        <ion-button expand="block" fill="outline" (click)="payment.refund()">
          {{ 'refund_wallet_pay' | translate }}
        </ion-button>
      }
    } @else if (wallet.orderId) {
      <div #code class="code">
        <img
          [src]="'data:image/png;base64,' + wallet.image"
          [alt]="'code_wallet_pay' | translate"
          (load)="code.scrollIntoView({ block: 'center' })"
        />
        <p>
          {{ 'Please_scan_the_below_code_wallet' | translate }}
          <strong>{{ 'Pay_wallet' | translate }}</strong>
          {{ 'Option_in_your_app_wallet' | translate }}
        </p>
        <span class="ltr soft" role="timer">{{ wallet.timeLeft }}</span>
      </div>
    }
  `,
  styleUrl: './panel.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    .code {
      display: grid;
      justify-items: center;
      margin: var(--space-3);
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius);
      background: white;
      text-align: center;
    }
    img {
      width: 200px;
      image-rendering: pixelated;
    }
    p {
      margin-block: var(--space-2);
    }
  `,
})
export class WalletPanel {
  @Input({ required: true }) payment!: Payment;
}
