import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { addIcons } from 'ionicons';
import { closeCircleOutline, copyOutline, printOutline, walletOutline } from 'ionicons/icons';
import type { Bill } from '../../../core/records/bill';
import type { PatientInfo } from '../../../core/records/patient';
import type { About } from '../../../core/screen/about';
import { Dialogs } from '../../../core/screen/dialogs';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { LabelKey } from '../../../core/texts/labels';
import { clipboard } from '../../../platform/clipboard';
import { device } from '../../../platform/device';
import { Chooser, type Choosing } from '../../../widgets/chooser';
import { PRIORITY_ICONS } from '../../../widgets/priority-icons';
import { menuRows, type MenuCode, type MenuRecord, type MenuRow, type MenuType } from './menus';

addIcons({ ...PRIORITY_ICONS, closeCircleOutline, copyOutline, printOutline, walletOutline });

/** The menus that aren't about somebody's record. */
const TITLES: Partial<Record<MenuType, LabelKey>> = {
  ORDER: 'priority_fMore',
  MYDEVICE: 'device_id_fMore',
};

/** The app's fixed option menus; closes with the code of the tapped option. */
@Component({
  selector: 'page-flag-more',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="choose($event.code)" (closed)="close()" />',
})
export class FlagMore implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  private readonly dialogs = inject(Dialogs);

  readonly close = closer<MenuCode>();

  type!: MenuType;
  /** The record that the menu is about. */
  data?: MenuRecord & Partial<PatientInfo & Bill>;

  /** Whom that record is about; the patient's own menu finds it by itself. */
  about?: About;
  /** What it is about, where that is part of a larger thing: the test whose priority is chosen. */
  soFar?: string;

  protected choosing!: Choosing<MenuRow>;
  private deviceId?: string;

  ngOnInit(): void {
    const { type, data, soFar, resource } = this;
    const about = this.about ?? (type === 'PATOPTIONS' ? data : undefined);
    const title = TITLES[type] ?? (about ? undefined : 'options_pick');
    this.choosing = {
      title: title ? resource.label(title) : '',
      about,
      soFar,
      rows: async () => {
        if (type === 'MYDEVICE') this.deviceId = await device.uuid();
        return menuRows(type, data, resource);
      },
      reads: (row) => ({ ...row, detail: this.deviceId }),
    };
  }

  protected choose(code: MenuCode): void {
    if (this.type === 'MYDEVICE') void this.copy();
    else void this.close(code);
  }

  private async copy(): Promise<void> {
    const copied = !!this.deviceId && (await clipboard.copy(this.deviceId));
    void this.close();
    if (copied) void this.dialogs.toast(this.resource.label('copied_to_clip_sign'));
    else this.resource.showError(new Error('The clipboard took nothing.'));
  }
}
