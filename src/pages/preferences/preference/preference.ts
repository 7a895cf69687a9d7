import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import {
  appsOutline,
  cardOutline,
  keypadOutline,
  logOutOutline,
  personCircleOutline,
  printOutline,
  syncOutline,
} from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { Dialogs } from '../../../core/screen/dialogs';
import { GeneralService } from '../../../core/state/general-service';
import { Resource } from '../../../core/state/resource';
import { PLACEHOLDER_PHOTO } from '../../../core/state/signed-in-user';
import { useLanguage } from '../../../core/texts/labels';
import { SignOut } from '../../../flows/sign-out';
import { store } from '../../../platform/store';
import type { Option } from '../../../widgets/choice-bar';
import { PAGE } from '../../../widgets/page';
import { RadioRows } from '../radio-rows';
import { SETTING_GROUPS, type SettingItem } from '../settings';

addIcons({
  appsOutline,
  cardOutline,
  keypadOutline,
  logOutOutline,
  personCircleOutline,
  printOutline,
  syncOutline,
});

/** Who is signed in, the language of the app, and the way to all other settings. */
@Component({
  selector: 'page-preference',
  imports: [PAGE, RadioRows],
  templateUrl: './preference.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './preference.css',
})
export class Preference {
  protected readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);
  private readonly signOut = inject(SignOut);

  protected readonly groups = SETTING_GROUPS;
  protected readonly noPhoto = PLACEHOLDER_PHOTO;

  protected get languages(): Option[] {
    return this.resource.langArr.map(({ localeId, nativeName }) => ({
      value: localeId,
      text: nativeName || localeId,
    }));
  }

  protected async langSelect(localeId: string): Promise<void> {
    await useLanguage(this.resource, localeId);
    await store.set('selectLang', localeId);
  }

  protected async openSubSetting(setting: SettingItem): Promise<void> {
    if (setting.type !== 'RESETPICK') return this.opener.push(this.nav, 'SubSettings', { setting });
    const resets = await this.dialogs.ask({
      title: this.resource.label('do_you_want_reset_pk_alrt_pref'),
      buttons: [
        { text: this.resource.label('do_you_want_reset_pk_alrt_no_pref'), value: false, cancel: true },
        { text: this.resource.label('do_you_want_reset_pk_alrt_yes_pref'), value: true },
      ],
    });
    if (resets) void this.generalService.resetPicklist();
  }

  protected logout(): void {
    void this.signOut.run();
  }
}
