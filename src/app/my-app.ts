import { Component, ViewChild, inject, type AfterViewInit } from '@angular/core';
import type { BackButtonEvent } from '@ionic/angular';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Catalogue } from '../core/catalogue/catalogue';
import { goBack } from '../core/screen/leaving';
import { Dialogs } from '../core/screen/dialogs';
import { GeneralService } from '../core/state/general-service';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { Resource } from '../core/state/resource';
import { Server } from '../core/server/server';
import { checkDeviceStatus, checkEntitiesForDevice, registerDevice } from '../core/state/start-calls';
import { device } from '../platform/device';
import { log } from '../platform/log';
import { push } from '../platform/push';
import { screen } from '../platform/screen';
import { Opener, loadPage, type PageName } from './pages';

/** Something over the pages; Ionic keeps to itself that `presented` tells whether it comes or goes. */
type Over = (HTMLIonModalElement | HTMLIonPopoverElement | HTMLIonAlertElement) & { presented: boolean };

@Component({
  selector: 'my-app',
  imports: [IonApp, IonNav, IonSpinner, TranslatePipe],
  template: `
    <ion-app>
      <ion-nav [animated]="false" />
      @if (!rootPage) {
        <ion-spinner class="starting" [attr.aria-label]="'please_wait_sign' | translate" />
      }
    </ion-app>
  `,
  host: { '(document:ionBackButton)': 'onBackKey($event)' },
  styles: '.starting { position: absolute; inset: 0; margin: auto; }',
})
export class MyApp implements AfterViewInit {
  @ViewChild(IonNav) private readonly nav!: IonNav;
  private readonly opener = inject(Opener);
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly dialogs = inject(Dialogs);
  private readonly generalService = inject(GeneralService);
  private readonly catalogue = inject(Catalogue);

  /** Unset until the device check has ended. */
  rootPage?: PageName;
  hasBetaAccess?: unknown;

  async ngAfterViewInit(): Promise<void> {
    this.opener.rootNav = this.nav;
    void screen.show();
    // The page is fetched while the server answers.
    void loadPage('SignIn');
    const ready = Promise.all([this.generalService.restoreLanguage(), this.checkDevice()]);
    // A server that never answers must not keep the screen empty.
    await Promise.race([ready, new Promise((resolve) => setTimeout(resolve, 10_000))]);
    this.rootPage = 'SignIn';
    await this.opener.setRoot(this.rootPage);
    // What comes next is made ready while the user types.
    void this.dialogs.load();
    void loadPage('TabHome');
    void loadPage('HomePage');
    void this.catalogue.open();
  }

  /** The phone's back key: whatever stands above comes first. */
  onBackKey(event: Event): void {
    const { register } = (event as BackButtonEvent).detail;
    // Above Ionic's own way, which passes by what stands under a notice.
    register(101, (goOn) => {
      // What opens is not yet what the user sees. A save must be waited for; a load is given up with its page.
      if (this.opener.isOpening || !this.dialogs.giveUp()) return;
      const top = [...document.querySelectorAll<Over>('ion-alert, ion-popover, ion-modal')].at(-1);
      if (!top) goOn();
      else if (top.presented && top.backdropDismiss) void top.dismiss(undefined, 'backdrop');
    });
    register(0, async () => {
      if (!(await goBack(this.nav))) await screen.leave();
    });
  }

  async checkDevice(): Promise<void> {
    try {
      this.resource.device = await device.info();
      const { uuid } = this.resource.device;
      const { status, data, hasBetaAccess } = await this.server.send(checkDeviceStatus, { deviceUuid: uuid });
      if (status !== 'SUCCESS') return;
      this.hasBetaAccess = hasBetaAccess || undefined;
      this.resource.precheck = !!data;
      this.resource.verifyDevice = !data;
      if (data) void (this.resource.allowHisLogin ? this.checkHisLogon() : this.pushNotifications());
    } catch (failure) {
      log('The device could not be checked', failure);
      this.resource.verifyDevice = true;
      void this.pushNotifications();
    }
  }

  /** Whether this device may be used with a hospital user id. */
  async checkHisLogon(): Promise<void> {
    try {
      const deviceUuid = this.resource.device?.uuid;
      const { status, data } = await this.server.send(checkEntitiesForDevice, { deviceUuid });
      if (status !== 'SUCCESS' || !data) return;
      this.resource.enableHisLogin = Array.isArray(data.allowedEntities) && data.allowedEntities.length > 0;
    } catch (failure) {
      log('Hospital users could not be checked', failure);
    }
    await this.pushNotifications();
  }

  async pushNotifications(): Promise<void> {
    try {
      await push.register(this.resource.pushId, (id) => void this.registerDevice(id));
    } catch (failure) {
      log('No push messages', failure);
    }
  }

  /** Tells the server how to reach this phone; it may answer with newer builds of the app. */
  private async registerDevice(pushMessageKey: string): Promise<void> {
    const { device: deviceInfo, appId, appType, versionCode } = this.resource;
    if (!deviceInfo) return;
    try {
      const { updateInfo } = await this.server.send(registerDevice, {
        deviceInfo,
        pushMessageKey,
        accType: 'E',
        appId,
        versionseq: versionCode,
        appType,
        hasBetaAccess: this.hasBetaAccess,
      });
      if (!Array.isArray(updateInfo) || !updateInfo.length) return;
      await this.opener.modal('VersionCheckPage', { updateInfo }, 'inset');
    } catch (failure) {
      log('The device could not be registered', failure);
    }
  }
}
