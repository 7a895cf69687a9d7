import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonHeader, IonIcon, IonTitle, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { warning } from 'ionicons/icons';
import { closer } from '../../../core/screen/leaving';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import type { UpdateEntry } from '../../../core/state/start-calls';
import { browser } from '../../../platform/browser';
import { device } from '../../../platform/device';
import { log } from '../../../platform/log';
import { systemDownload } from '../../../platform/system-download';

addIcons({ warning });

/** Under which the phone keeps a downloaded build. */
const BUILD = {
  title: 'Pavlet Quorvelle',
  mimeType: 'application/vnd.android.package-archive',
  folder: 'Downloads',
  fileName: 'TusQm24.apk',
};

/** Lists the newer builds that the server offers, and fetches the first of them. */
@Component({
  selector: 'page-version-check',
  imports: [IonButton, IonContent, IonFooter, IonHeader, IonIcon, IonTitle, IonToolbar, TranslatePipe],
  templateUrl: './version-check.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './version-check.css',
})
export class VersionCheckPage {
  private readonly resource = inject(Resource);
  readonly close = closer();

  updateInfo!: UpdateEntry[];

  protected readonly getPublishedDate = this.resource.getDateFormat;

  /** The server writes its flags as "Y" and "N", too. */
  protected isCritical({ force }: UpdateEntry): boolean {
    return !!force && force !== 'N';
  }

  protected changesOf({ updates }: UpdateEntry) {
    const parts = [
      { title: 'New_features_vC', lines: updates?.enhancements ?? [] },
      { title: 'Fixes_vC', lines: updates?.bugs ?? [] },
    ] as const;
    return parts.filter(({ lines }) => lines.length);
  }

  protected async download({ controls }: UpdateEntry, address = ''): Promise<void> {
    if (!controls?.autoDownload) return browser.open(address);
    if (device.platform !== 'android') return;
    try {
      await systemDownload.clear(BUILD).catch((failure: unknown) => log('Earlier builds stay', failure));
      await this.resource.addPermission('WRITE_EXTERNAL_STORAGE');
      await systemDownload.start({ ...BUILD, url: address });
    } catch (failure) {
      log('The build could not be fetched', failure);
    }
  }
}
