import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import type { Payment } from './payment';

/** How a payment on the card terminal stands, and the ways out when it does not get on. */
@Component({
  selector: 'app-terminal-panel',
  imports: [IonButton, TranslatePipe],
  template: `
    @let terminal = payment.ways.terminal;
    @let texts = payment.host.texts;
    @if (terminal.isPaid) {
      <p class="notice waiting" role="status">
        <span
          >{{ 'card_paid_not_saved_pay' | translate }} <strong class="ltr">{{ terminal.approvalNo }}</strong>.
          <bdi>{{ payment.refusal }}</bdi></span
        >
      </p>
      <ion-button expand="block" fill="outline" (click)="payment.returned()">
        {{ 'returned_pay' | translate }}
      </ion-button>
    } @else {
      @let problem = terminal.startProblem ?? terminal.checkProblem;
      @if (problem !== undefined) {
        <p class="notice waiting" role="status">
          <span
            >{{ (terminal.startProblem === undefined ? texts.checkFailed : texts.startFailed) | translate }}
            @if (problem) {
              <bdi>({{ problem }})</bdi>
            }
            {{ texts.tryAgain | translate }}</span
          >
        </p>
      } @else if (terminal.transactionId) {
        <p class="notice" role="status">{{ texts.followTerminal | translate }}</p>
      }
      @if (terminal.transactionId) {
        <p class="transaction">
          {{ texts.transactionId | translate }} <strong class="ltr">{{ terminal.transactionId }}</strong>
        </p>
        <ion-button expand="block" fill="clear" (click)="payment.restart(terminal)">
          {{ 'restart_terminal_pay' | translate }}
        </ion-button>
      }
      @if (problem !== undefined) {
        <ion-button expand="block" fill="outline" (click)="payment.typeCard()">
          {{ texts.typeCard | translate }}
        </ion-button>
      }
    }
  `,
  styleUrl: './panel.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: '.transaction { margin: var(--space-3) var(--space-4); }',
})
export class TerminalPanel {
  @Input({ required: true }) payment!: Payment;
}
