import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { Opener } from '../../../app/pages';
import { TranslatePipe } from '../../../core/pipes/translate.pipe';
import { Resource } from '../../../core/resource';
import { Server } from '../../../core/server';
import { PLACEHOLDER_PHOTO, type SignInData } from '../../../core/signed-in-user';
import { store } from '../../../platform/store';
import { precheck, signInByPin } from '../sign-in-calls';

type Step = 'verifyDevice' | 'precheck' | 'signin' | 'signup';

/** The last user of this phone, as kept under "userContext". */
interface StoredUser {
  mobile?: string;
  countryCode?: string;
  personId?: string;
  personName?: string;
  photoUrl?: string;
}

@Component({
  selector: 'page-sign-in',
  imports: [FormsModule, IonButton, IonContent, IonInput, TranslatePipe],
  templateUrl: './sign-in.html',
})
export class SignIn implements OnInit {
  protected readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly opener = inject(Opener);

  step?: Step;
  notAllowed = false;
  mobileNo = '';
  tempMobile?: string;
  tempCountryCode?: string;
  tempPersonId?: string;
  personName?: string;
  personUrl = PLACEHOLDER_PHOTO;
  pin1 = '';

  async ngOnInit(): Promise<void> {
    const user = await store.getJson<StoredUser>('userContext');
    if (!user) {
      this.step = this.resource.precheck ? 'precheck' : 'verifyDevice';
      return;
    }
    this.tempCountryCode = user.countryCode;
    this.tempMobile = user.mobile;
    this.personName = user.personName;
    this.personUrl = user.photoUrl || PLACEHOLDER_PHOTO;
    this.step = user.mobile ? 'signin' : 'precheck';
  }

  async checkMobile(): Promise<void> {
    await this.goToNext(this.mobileNo.replace(/^[+0]/, ''));
  }

  async goToNext(mobile: string): Promise<void> {
    const countryCode = this.resource.default_isd_code;
    const deviceUuid = this.resource.device?.uuid;
    try {
      const body = { countryCode, mobile, localeCode: 'en', app: 'E', deviceUuid } as const;
      const { registered, allowed, personName, persons } = await this.server.send(precheck, body);
      this.notAllowed = !registered && !allowed;
      if (this.notAllowed) return;
      this.tempMobile = mobile;
      this.tempCountryCode = countryCode;
      this.personName = personName;
      this.tempPersonId = persons?.[0]?.person_id;
      this.step = registered ? 'signin' : 'signup';
    } catch (failure) {
      this.resource.showError(failure);
    }
  }

  async checkSignin(): Promise<void> {
    if (this.pin1.length === this.resource.pinLength) await this.verify();
  }

  async verify(): Promise<void> {
    const { tempMobile: mobile, tempCountryCode: countryCode, pin1: pin } = this;
    const deviceUuid = this.resource.device?.uuid;
    const reply = await this.server.save(
      signInByPin,
      { mobile, countryCode, pin, deviceUuid },
      { busy: 'signin_sign' },
    );
    if (reply?.data) await this.complete(reply.data);
  }

  private async complete(data: SignInData, hospitalUserId: string | null = null): Promise<void> {
    const { tempMobile: mobile, tempCountryCode: countryCode } = this;
    const { personId, name: personName, photoUrl } = data;
    void store.set(
      'userContext',
      JSON.stringify({ mobile, countryCode, personId, personName, photoUrl } satisfies StoredUser),
    );
    this.resource.countryCode = countryCode;
    this.resource.mobileNo = mobile;
    this.resource.initializeData(data);
    this.resource.appOpenfromUserId = hospitalUserId;
    await this.opener.setRoot('TabHome');
  }
}
