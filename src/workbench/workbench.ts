import { ChangeDetectionStrategy, Component, ViewChild, inject, type AfterViewInit } from '@angular/core';
import { IonApp, IonNav } from '@ionic/angular';
import { Opener } from '../app/pages';
import { GeneralService } from '../core/state/general-service';
import { restoreLanguage } from '../core/texts/labels';
import { Resource } from '../core/state/resource';
import { Server, replyOf } from '../core/server/server';
import { signInByPin } from '../pages/sign-in/sign-in-calls';
import { OpeningList } from './opening-list';

/** Signs in at the practice hospital and shows the list of openings. */
@Component({
  selector: 'my-app',
  imports: [IonApp, IonNav],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<ion-app><ion-nav [animated]="false" /></ion-app>',
})
export class Workbench implements AfterViewInit {
  @ViewChild(IonNav) private readonly nav!: IonNav;
  private readonly opener = inject(Opener);
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly generalService = inject(GeneralService);

  async ngAfterViewInit(): Promise<void> {
    this.opener.rootNav = this.nav;
    await restoreLanguage(this.resource);
    const user = { countryCode: '974', mobile: '33112233', pin: '2468', deviceUuid: 'workbench' };
    const saved = await this.server.fulfil(this.server.wish(signInByPin, user));
    this.resource.initializeData(replyOf(saved)?.data);
    await this.generalService.getUserCatalogs();
    await this.nav.setRoot(OpeningList);
  }
}
