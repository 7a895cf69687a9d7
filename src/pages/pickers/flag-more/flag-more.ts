import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { addIcons } from 'ionicons';
import { closeCircle, copy, print, wallet } from 'ionicons/icons';
import type { About } from '../../../core/screen/about';
import { Dialogs } from '../../../core/screen/dialogs';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Resource } from '../../../core/state/resource';
import { clipboard } from '../../../platform/clipboard';
import { device } from '../../../platform/device';
import type { Bill } from '../../../core/records/bill';
import type { PatientInfo } from '../../../core/records/patient';
import { PRIORITY_ICONS } from '../../../widgets/priority-icons';
import { RowMenu, type MenuRow } from '../../../widgets/row-menu';
import { menuRows, type MenuCode, type MenuRecord, type MenuType } from './menus';

addIcons({ ...PRIORITY_ICONS, closeCircle, copy, print, wallet });

/** The app's fixed option menus; closes with the code of the tapped option. */
@Component({
  selector: 'page-flag-more',
  imports: [RowMenu, TranslatePipe],
  template: `
    @if (type === 'MYDEVICE') {
      <p class="heading">{{ 'device_id_fMore' | translate }}</p>
      <p class="device ltr">{{ deviceId }}</p>
    }
    <app-row-menu [about]="about" [rows]="rows" (choose)="choose($event)" />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    .device {
      margin: var(--space-1) var(--space-4) 0;
      overflow-wrap: anywhere;
      user-select: text;
    }
  `,
})
export class FlagMore implements OnInit {
  private readonly resource = inject(Resource);
  private readonly dialogs = inject(Dialogs);

  readonly close = closer<MenuCode>();

  type!: MenuType;
  /** The record that the menu is about. */
  data?: MenuRecord & Partial<PatientInfo & Bill>;

  /** Whom that record is about; the patient's own menu finds it by itself. */
  about?: About;

  protected rows: MenuRow<MenuCode>[] = [];
  protected deviceId = '';

  async ngOnInit(): Promise<void> {
    if (this.type === 'PATOPTIONS') this.about ??= this.data;
    this.rows = menuRows(this.type, this.data, this.resource);
    if (this.type === 'MYDEVICE') this.deviceId = (await device.uuid()) ?? '';
  }

  choose(code: MenuCode): void {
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
