import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  ViewChild,
  inject,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonNav } from '@ionic/angular/ion-nav';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Opener } from '../../../app/pages';
import type { ServerReply } from '../../../core/server/call';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLeaving, closer } from '../../../core/screen/leaving';
import { GeneralService } from '../../../core/state/general-service';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import { pageServer, replyOf } from '../../../core/server/server';
import {
  PLACEHOLDER_PHOTO,
  forgetUser,
  takeCredentials,
  type SignInData,
  type StoredUser,
} from '../../../core/state/signed-in-user';
import { DeviceCheck } from '../../../flows/device-check';
import { clipboard } from '../../../platform/clipboard';
import { keyboard } from '../../../platform/keyboard';
import { store } from '../../../platform/store';
import { SignInField } from '../../../widgets/sign-in-field';
import { OneTimeCode } from '../one-time-code';
import {
  precheck,
  sendCodeAgain,
  sendResetCode,
  signInAsHospitalUser,
  signInByPin,
  signUp,
} from '../sign-in-calls';

/** Takes a member of staff from a phone that the server knows to the signed-in state, one step at a time. */
@Component({
  selector: 'page-sign-in',
  imports: [IonButton, IonContent, IonSpinner, SignInField, TranslatePipe],
  templateUrl: './sign-in.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrls: ['../../../widgets/sign-in-field.css', './sign-in.css'],
})
export class SignIn implements OnInit {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly generalService = inject(GeneralService);
  private readonly deviceCheck = inject(DeviceCheck);
  private readonly dialogs = inject(Dialogs);
  private readonly oneTimeCode = inject(OneTimeCode);
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav, { optional: true });
  private readonly close = closer();

  /** The session has expired: it opens over what the user was doing, and whoever signs in goes on from there. */
  isExpired?: boolean;

  /** Whoever is new ("new") goes on as the phone is known to the servers. Unset until it is read who was here. */
  protected step?: 'new' | 'signin' | 'signup';
  /** How somebody new tells who they are: by mobile number, or by hospital user id and password. */
  protected loginView: 'MOB' | 'HIS' = 'MOB';
  /** True while a number is checked or a code is on its way: nothing else can be chosen meanwhile. */
  protected waiting = false;
  protected notAllowed = false;
  protected deviceCount = 0;

  /** Who is about to sign in. */
  protected tempMobile?: string;
  protected tempCountryCode?: string;
  /** The person that a number may sign up as. */
  protected tempPersonId?: string;
  protected personName?: string;
  protected personUrl = PLACEHOLDER_PHOTO;
  protected readonly noPhoto = PLACEHOLDER_PHOTO;

  /** The country of the typed number: its dialling code and region. */
  protected dialCode = this.resource.default_isd_code;
  protected region = this.resource.default_isd_name;
  protected mobileNo = '';
  protected pin1 = '';
  protected pin2 = '';
  protected otp = '';
  /** A sign-up got no answer: there may be an account by now. */
  private mayHaveAccount = false;
  protected userId = '';
  protected password = '';

  @ViewChild('pin') private readonly pinField?: SignInField;
  @ViewChild('mobile') private readonly mobileField?: ElementRef<HTMLInputElement>;

  /** What the page shows. */
  protected get view() {
    return this.step === 'new' ? this.deviceCheck.state : this.step;
  }

  protected get deviceId(): string | undefined {
    return this.resource.device?.uuid;
  }

  constructor() {
    // Nothing below could go on without a session.
    beforeLeaving(async () => !this.isExpired);
  }

  async ngOnInit(): Promise<void> {
    const user = await store.getJson<StoredUser>('userContext');
    if (this.isExpired && this.resource.appOpenfromUserId) {
      this.loginView = 'HIS';
      this.userId = this.resource.appOpenfromUserId;
    }
    // Somebody who came in as a hospital user has no number to sign in with.
    this.step = user?.mobile ? 'signin' : 'new';
    if (!user?.mobile) return;
    this.tempCountryCode = user.countryCode;
    this.tempMobile = user.mobile;
    this.personName = user.personName;
    this.personUrl = user.photoUrl || PLACEHOLDER_PHOTO;
  }

  // Device
  protected checkDevice(): void {
    void this.generalService.restoreLanguage();
    void this.deviceCheck.run({ tell: 'all' });
  }

  protected async copy(): Promise<void> {
    if (!this.deviceId || !(await clipboard.copy(this.deviceId))) return;
    await this.dialogs.toast(this.resource.label('copied_to_clip_sign'));
  }

  /** Five taps show the device's identifier, whatever the step. */
  protected async getMydeviceId(): Promise<void> {
    if (++this.deviceCount !== 5) return;
    await this.opener.modal('FlagMore', { type: 'MYDEVICE' });
    this.deviceCount = 0;
  }

  // Mobile number
  protected async openCountry(): Promise<void> {
    const country = await this.opener.modal('CountryCode', { iso: this.region });
    if (!country) return;
    this.dialCode = country.dialCode;
    this.region = country.iso;
    this.mobileField?.nativeElement.focus();
  }

  protected async closeKeyboard(typed: string): Promise<void> {
    if (typed.length <= 2) return;
    const { isWholeNumber } = await import('../phone-numbers');
    if (isWholeNumber(typed, this.region)) keyboard.hide();
  }

  protected async checkMobile(): Promise<void> {
    await this.once(async () => {
      const { isValidNumber, withoutPrefix } = await import('../phone-numbers');
      const mobile = withoutPrefix(this.mobileNo, this.dialCode, this.region);
      if (isValidNumber(mobile, this.region)) await this.goToNext(mobile);
      else this.resource.showError(this.resource.label('invalid_number_sign'));
    });
  }

  protected async goToNext(mobile: string): Promise<void> {
    const countryCode = this.dialCode;
    const body = { countryCode, mobile, localeCode: 'en', app: 'E', deviceUuid: this.deviceId } as const;
    try {
      const { registered, allowed, personName, persons } = await this.server.send(precheck, body);
      this.notAllowed = !registered && !allowed;
      if (this.notAllowed) return;
      this.tempMobile = mobile;
      this.tempCountryCode = countryCode;
      this.tempPersonId = persons?.[0]?.person_id;
      this.personName = personName;
      this.personUrl = PLACEHOLDER_PHOTO;
      this.pin1 = this.pin2 = this.otp = '';
      this.mayHaveAccount = false;
      this.step = registered ? 'signin' : 'signup';
    } catch (failure) {
      this.resource.showError(failure);
    }
  }

  // PIN
  protected async checkSignin(): Promise<void> {
    if (this.pin1.length !== this.resource.pinLength) return;
    keyboard.close();
    await this.verify();
  }

  protected async verify(): Promise<void> {
    const body = { ...this.mobile, pin: this.pin1, deviceUuid: this.deviceId };
    const reply = replyOf(await this.server.save(signInByPin, body, { busy: 'signin_sign' }));
    await this.complete(reply);
    // Once the user has read why, the next try can be typed at once.
    if (!reply) this.pinField?.focus();
  }

  protected async resetPin(): Promise<void> {
    await this.once(async () => {
      const { countryCode, mobile: mobileNo } = this.mobile;
      if (!(await this.oneTimeCode.send(sendResetCode, { ...this.mobile, app: 'E' }))) return;
      this.pin1 = '';
      const who = { countryCode, mobileNo };
      if (this.nav) await this.opener.push(this.nav, 'ResetPin', who);
      else await this.opener.modal('ResetPin', who);
    });
  }

  protected diffUser(): void {
    this.mobileNo = this.pin1 = '';
    this.dialCode = this.resource.default_isd_code;
    this.region = this.resource.default_isd_name;
    this.step = 'new';
  }

  // Sign-up
  /** True while something is missing. */
  protected checkSignup(): boolean {
    const { pinLength, otpLength } = this.resource;
    return this.pin1.length !== pinLength || this.pin2 !== this.pin1 || this.otp.length !== otpLength;
  }

  protected get pinsDiffer(): boolean {
    return this.pin2.length === this.resource.pinLength && this.pin2 !== this.pin1;
  }

  protected async createUser(): Promise<void> {
    const { pin1: pin, otp, deviceId: deviceUuid, tempPersonId: personId } = this;
    const body = { ...this.mobile, pin, otp, deviceUuid, personId };
    const mend = () => this.findAccount();
    const saved = await this.server.save(signUp, body, { busy: 'sign_up_sign', mend });
    this.mayHaveAccount ||= saved.end === 'unanswered';
    void store.set('config', JSON.stringify({ url: this.resource.api_url, usrName: '' }));
    await this.complete(replyOf(saved));
  }

  /** Whoever has an account is refused another one, and signs in. Asking sends a new code to those who have none. */
  private async findAccount(): Promise<'told' | undefined> {
    if (this.mayHaveAccount) await this.goToNext(this.tempMobile!);
    return this.step === 'signin' ? 'told' : undefined;
  }

  protected async resendOtp(): Promise<void> {
    await this.oneTimeCode.send(sendCodeAgain, { ...this.mobile, app: 'E', eventCode: 'EOTP' });
  }

  // Hospital user
  protected changeUserView(): void {
    this.userId = this.password = '';
    this.loginView = this.loginView === 'MOB' ? 'HIS' : 'MOB';
  }

  protected async checkUserLogin(): Promise<void> {
    // A number that was checked before belongs to somebody else.
    this.tempMobile = this.tempCountryCode = undefined;
    const hisuserid = this.userId.trim().toUpperCase() || null;
    const { password, deviceId: deviceUuid } = this;
    const body = {
      hisuserid,
      password,
      deviceUuid,
      entityId: this.resource.defEntityId,
      accType: 'E',
    } as const;
    const reply = replyOf(await this.server.save(signInAsHospitalUser, body, { busy: 'signin_sign' }));
    await this.complete(reply, hisuserid);
  }

  private async once(work: () => Promise<void>): Promise<void> {
    if (this.waiting) return;
    this.waiting = true;
    try {
      await work();
    } finally {
      this.waiting = false;
    }
  }

  private get mobile() {
    return { mobile: this.tempMobile, countryCode: this.tempCountryCode };
  }

  private async complete(
    reply: ServerReply<SignInData> | undefined,
    hospitalUserId: string | null = null,
  ): Promise<void> {
    const data = reply?.data;
    // Without a reply the user has heard why.
    if (!data) return this.resource.showError(reply);
    const { personId, name: personName, photoUrl } = data;
    const user: StoredUser = { ...this.mobile, personId, personName, photoUrl };
    void store.set('userContext', JSON.stringify(user));
    const isSame = this.isExpired && data.resourceId === this.resource.resourceId;
    if (isSame) takeCredentials(this.resource, data);
    else {
      // Nothing of whoever was here before goes on.
      if (this.isExpired) {
        forgetUser(this.resource);
        this.generalService.setToStorage = false;
      }
      this.resource.countryCode = this.tempCountryCode;
      this.resource.mobileNo = this.tempMobile;
      this.resource.initializeData(data);
      this.resource.appOpenfromUserId = hospitalUserId;
    }
    if (this.isExpired) await this.close();
    if (!isSame) await this.opener.setRoot('TabHome');
  }
}
