import { Injectable, inject } from '@angular/core';
import { Opener } from '../app/pages';
import { Resource } from '../core/state/resource';
import { Server, type AskOptions } from '../core/server/server';
import { checkDeviceStatus, checkEntitiesForDevice, registerDevice } from '../core/state/start-calls';
import { device } from '../platform/device';
import { log } from '../platform/log';
import { push } from '../platform/push';

/** Finds out whether the servers know this phone, and tells them how to reach it. */
@Injectable({ providedIn: 'root' })
export class DeviceCheck {
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly opener = inject(Opener);

  /** Whether the phone is registered; "failed" when nobody could say. */
  state: 'busy' | 'known' | 'unknown' | 'failed' = 'busy';
  private hasBetaAccess?: unknown;

  constructor() {
    // A phone that was out of reach is checked as soon as it is back.
    window.addEventListener('online', () => void (this.state === 'failed' && this.run()));
  }

  async run(options: AskOptions = { tell: 'log' }): Promise<void> {
    this.state = 'busy';
    try {
      this.resource.device = await device.info();
    } catch (failure) {
      log('The phone does not say which one it is', failure);
    }
    const reply = await this.server.ask(checkDeviceStatus, { deviceUuid: this.uuid }, options);
    this.state = !reply ? 'failed' : reply.data ? 'known' : 'unknown';
    if (this.state === 'unknown') return;
    this.hasBetaAccess = reply?.hasBetaAccess || undefined;
    if (this.state === 'known' && this.resource.allowHisLogin) await this.checkHospitalUsers();
    // Also where nobody could say: whoever has signed in before needs no other check.
    await this.pushNotifications();
  }

  private get uuid(): string | undefined {
    return this.resource.device?.uuid;
  }

  /** Whether this phone may be used with a hospital user id. */
  private async checkHospitalUsers(): Promise<void> {
    const reply = await this.server.ask(checkEntitiesForDevice, { deviceUuid: this.uuid }, { tell: 'log' });
    this.resource.enableHisLogin = !!reply?.data?.allowedEntities?.length;
  }

  private async pushNotifications(): Promise<void> {
    try {
      await push.register(this.resource.pushId, (id) => void this.register(id));
    } catch (failure) {
      log('No push messages', failure);
    }
  }

  /** Tells the server how to reach this phone; it may answer with newer builds of the app. */
  private async register(pushMessageKey: string): Promise<void> {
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
      await this.opener.modal('VersionCheckPage', { updateInfo }, { cssClass: 'inset' });
    } catch (failure) {
      log('The device could not be registered', failure);
    }
  }
}
