import { ChangeDetectionStrategy, Component, ElementRef, Input, ViewChild, type OnInit } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import {
  cardOutline,
  cashOutline,
  documentTextOutline,
  layersOutline,
  qrCodeOutline,
  ticketOutline,
  timeOutline,
} from 'ionicons/icons';
import { shownAmount } from '../../core/texts/money';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { FORM } from '../../widgets/form';
import { CardFields } from './card-fields';
import { ChequeFields } from './cheque-fields';
import type { Mode } from './hosts';
import type { Payment } from './payment';
import { SeveralFields } from './several-fields';
import { TerminalPanel } from './terminal-panel';
import { duration } from '../../core/screen/movement';
import { MoneyPipe } from '../../core/texts/money.pipe';
import { WalletPanel } from './wallet-panel';

addIcons({
  cardOutline,
  cashOutline,
  documentTextOutline,
  layersOutline,
  qrCodeOutline,
  ticketOutline,
  timeOutline,
});

const ICONS: Record<Mode, string> = {
  CA: 'cash-outline',
  CR: 'card-outline',
  CHQ: 'document-text-outline',
  ON: 'ticket-outline',
  WA: 'qr-code-outline',
  ML: 'layers-outline',
  LATER: 'time-outline',
};

/** How the patient pays: the modes, and below them what the chosen one needs. */
@Component({
  selector: 'app-payment',
  imports: [
    MoneyPipe,
    CardFields,
    ChequeFields,
    FORM,
    IonButton,
    IonIcon,
    SeveralFields,
    TerminalPanel,
    TranslatePipe,
    WalletPanel,
  ],
  templateUrl: './payment-form.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrls: ['./panel.css', './payment-form.css'],
})
export class PaymentForm implements OnInit {
  @Input({ required: true }) payment!: Payment;
  protected readonly icons = ICONS;
  protected readonly shownAmount = shownAmount;
  @ViewChild('needed') private readonly needed?: ElementRef<HTMLElement>;

  /** What a reference is good for decides how it goes on. */
  @ViewChild('answer') protected set answer(notice: ElementRef<HTMLElement> | undefined) {
    notice?.nativeElement.scrollIntoView({ block: 'nearest' });
  }

  ngOnInit(): void {
    void this.payment.mayTake();
  }

  /** What a mode needs may be longer than the screen has room for. */
  protected async choose(mode: Mode): Promise<void> {
    await this.payment.choose(mode);
    setTimeout(() =>
      this.needed?.nativeElement.scrollIntoView({
        block: 'nearest',
        behavior: duration() ? 'smooth' : 'auto',
      }),
    );
  }
}
