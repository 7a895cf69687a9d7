/*
 * Takes the code and a new PIN typed twice, has the server save them, and closes once that is
 * done. The sign-in page opens it after a first code went out and hands over `countryCode` and
 * `mobileNo`, which go into both requests. The PINs are checked in `save`, the length of the code
 * only by the disabled button.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { Dialogs } from '../../../core/screen/dialogs';
import { closer } from '../../../core/screen/leaving';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import { pageServer } from '../../../core/server/server';
import { PageHeader } from '../../../widgets/page-header';
import { SignInField } from '../../../widgets/sign-in-field';
import { OneTimeCode } from '../one-time-code';
import { resetPin, sendResetCode } from '../sign-in-calls';

/** Sets a new PIN for a mobile number with the one-time code that was just sent to it. */
@Component({
  selector: 'page-reset-pin',
  imports: [IonButton, IonContent, PageHeader, SignInField, TranslatePipe],
  template: `
    <app-page-header [title]="'title_rP' | translate" />
    <ion-content class="ion-padding">
      <app-sign-in-field [label]="'code_sign' | translate" kind="code" [ready]="true" [(text)]="otp" />
      <app-sign-in-field [label]="'new_pin_sign' | translate" kind="newPin" [(text)]="pin1" />
      <app-sign-in-field [label]="'pin_again_sign' | translate" kind="newPin" [(text)]="pin2" />
      <ion-button expand="block" [disabled]="otp.length !== resource.otpLength" (click)="save()">
        {{ 'save_rP' | translate }}
      </ion-button>
      <ion-button expand="block" fill="clear" (click)="sendAgain()">
        {{ 'send_code_again_sign' | translate }}
      </ion-button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: 'ion-button { margin: var(--space-5) 0 0; }',
})
export class ResetPin {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly oneTimeCode = inject(OneTimeCode);
  private readonly close = closer();

  countryCode?: string;
  mobileNo?: string;

  protected otp = '';
  protected pin1 = '';
  protected pin2 = '';

  protected async save(): Promise<void> {
    const { pinLength, pinLengthText } = this.resource;
    // Only the first entry is measured, as the second must equal it: with a length of 4, "123"
    // twice stops here, while "1234" and "1243" stop at the next check.
    if (this.pin1.length !== pinLength) return this.resource.showError(pinLengthText);
    if (this.pin1 !== this.pin2)
      return this.resource.showError(this.resource.label('both_should_be_same_rP'));
    const { countryCode, mobileNo: mobile, otp, pin1: pin } = this;
    const body = { countryCode, mobile, otp, pin };
    // Any other end keeps the page open with what was typed, so the user can try again or ask for
    // another code.
    if ((await this.server.save(resetPin, body)).end !== 'done') return;
    await this.close();
    await this.dialogs.toast(this.resource.label('pin_changed_rP'), 2000);
  }

  protected async sendAgain(): Promise<void> {
    const { countryCode, mobileNo: mobile } = this;
    // `send` itself tells the user when a code is on its way, so its result is not used. The typed
    // fields stay as they are.
    await this.oneTimeCode.send(sendResetCode, { countryCode, mobile, app: 'E' });
  }
}
