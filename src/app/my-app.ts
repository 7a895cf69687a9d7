import {
  ChangeDetectionStrategy,
  Component,
  NgZone,
  ViewChild,
  inject,
  type AfterViewInit,
} from '@angular/core';
import type { BackButtonEvent } from '@ionic/angular';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Catalogue } from '../core/catalogue/catalogue';
import { goBack } from '../core/screen/leaving';
import { Dialogs, openOver } from '../core/screen/dialogs';
import { Server } from '../core/server/server';
import { GeneralService } from '../core/state/general-service';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { DeviceCheck } from '../flows/device-check';
import { idle } from '../platform/idle';
import { log } from '../platform/log';
import { screen } from '../platform/screen';
import { Opener, PAGES, loadPage, type BarePage } from './pages';

@Component({
  selector: 'my-app',
  imports: [IonApp, IonNav, IonSpinner, TranslatePipe],
  template: `
    <ion-app>
      <ion-nav id="ion-view-container-root" [animated]="false" />
      @if (!rootPage) {
        <ion-spinner class="starting" [attr.aria-label]="'please_wait_sign' | translate" />
      }
    </ion-app>
  `,
  host: { '(document:ionBackButton)': 'onBackKey($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: '.starting { position: absolute; inset: 0; margin: auto; }',
})
export class MyApp implements AfterViewInit {
  @ViewChild(IonNav) private readonly nav!: IonNav;
  private readonly zone = inject(NgZone);
  private readonly opener = inject(Opener);
  private readonly server = inject(Server);
  private readonly deviceCheck = inject(DeviceCheck);
  private readonly dialogs = inject(Dialogs);
  private readonly generalService = inject(GeneralService);
  private readonly catalogue = inject(Catalogue);

  /** Unset until there are words to show. */
  rootPage?: BarePage;

  async ngAfterViewInit(): Promise<void> {
    this.opener.rootNav = this.nav;
    void screen.show();
    void loadPage('SignIn');
    // Who was here before can type their PIN while the servers are asked about the phone.
    void this.deviceCheck.run();
    await this.generalService.restoreLanguage();
    this.rootPage = 'SignIn';
    await this.opener.setRoot(this.rootPage);
    this.server.signInAgain = async () =>
      void (await this.opener.modal('SignIn', { isExpired: true }, { cssClass: 'whole' }));
    await this.makeReady();
  }

  /** What comes next is made ready in the pauses between taps, so that no tap waits for it. */
  private async makeReady(): Promise<void> {
    try {
      await idle();
      void this.catalogue.open();
      await this.dialogs.load();
      await Promise.all([loadPage('TabHome'), loadPage('HomePage')]);
      await this.zone.runOutsideAngular(async () => {
        for (const load of new Set<() => Promise<unknown>>(Object.values(PAGES))) {
          await idle();
          await load();
        }
      });
    } catch (failure) {
      log('What comes next is not ready yet', failure);
    }
  }

  /** The phone's back key: whatever stands above comes first. */
  onBackKey(event: Event): void {
    const { register } = (event as BackButtonEvent).detail;
    const closeTop = (goOn: () => void) => {
      // What opens is not yet what the user sees. A save must be waited for; a load is given up with its page.
      if (this.opener.isOpening || !this.dialogs.giveUp()) return;
      const top = openOver().at(-1);
      if (!top) goOn();
      else if (top.presented && top.backdropDismiss) void top.dismiss(undefined, 'back');
    };
    // Ionic calls from outside Angular, where no screen would follow what pages do on the way back.
    // Its own way, which this one goes before, passes by what stands under a notice.
    register(101, (goOn) => this.zone.run(() => closeTop(goOn)));
    register(0, async () => {
      if (!(await goBack(this.nav))) await screen.leave();
    });
  }
}
