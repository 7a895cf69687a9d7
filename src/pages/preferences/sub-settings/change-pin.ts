import { ChangeDetectionStrategy, Component, EventEmitter, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLeavingUnclear } from '../../../core/screen/leaving';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { SignInField } from '../../../widgets/sign-in-field';
import { changePin } from '../preference-calls';

/** Gives the user another PIN in the place of the one that they know. */
@Component({
  selector: 'app-change-pin',
  imports: [IonButton, SignInField, TranslatePipe],
  template: `
    <fieldset [disabled]="isUnclear">
      <app-sign-in-field [label]="'old_pin_sS' | translate" kind="newPin" [ready]="true" [(text)]="oldpin" />
      <app-sign-in-field [label]="'new_pin_sign' | translate" kind="newPin" [(text)]="pin1" />
      <app-sign-in-field [label]="'pin_again_sign' | translate" kind="newPin" [(text)]="pin2" />
    </fieldset>
    @if (isUnclear) {
      <p class="notice waiting" role="status">{{ 'unclear_pay' | translate }}</p>
    }
    <ion-button expand="block" (click)="checkPin()">
      {{ (isUnclear ? 'try_again_list' : 'change_pin_pref') | translate }}
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      padding: 0 var(--space-4);
    }
    fieldset {
      min-width: 0;
      margin: 0;
      padding: 0;
      border: 0;
    }
    fieldset:disabled {
      opacity: 0.6;
    }
    .notice {
      margin: var(--space-4) 0 0;
    }
    ion-button {
      margin: var(--space-5) 0 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChangePin {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  @Output() readonly changed = new EventEmitter<void>();

  protected oldpin = '';
  protected pin1 = '';
  protected pin2 = '';
  /** Nobody knows whether the PIN was changed. No deed: from what one keeps, so short a secret could be guessed. */
  protected isUnclear = false;

  constructor() {
    beforeLeavingUnclear(() => this.isUnclear, 'leave_unclear_pin_sS');
  }

  protected async checkPin(): Promise<void> {
    const { pinLength, pinLengthText } = this.resource;
    if ([this.oldpin, this.pin1, this.pin2].some(({ length }) => length !== pinLength))
      return this.resource.showError(pinLengthText);
    if (this.pin1 !== this.pin2)
      return this.resource.showError(this.resource.label('both_should_be_same_rP'));
    await this.verify();
  }

  private async verify(): Promise<void> {
    const body = { app: 'E', oldPin: this.oldpin, newPin: this.pin1 } as const;
    const saved = await this.server.save(changePin, body, { busy: 'please_wait_sign', unclear: false });
    this.isUnclear = saved.end === 'unanswered';
    if (saved.end !== 'done') return;
    const { data, message } = saved.reply;
    if (data?.success === false) return this.resource.showError(message || {});
    if (data?.token) this.resource.usr_token = data.token;
    this.changed.emit();
    await this.dialogs.toast(this.resource.label('pin_change_success_sS'));
  }
}
