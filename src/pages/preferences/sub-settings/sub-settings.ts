import { ChangeDetectionStrategy, Component } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { PAGE } from '../../../widgets/page';
import type { SettingItem } from '../settings';
import { CardTerminal } from './card-terminal';
import { ChangePin } from './change-pin';
import { PrintQueue } from './print-queue';
import { ProfilePhoto } from './profile-photo';
import { StartTab } from './start-tab';

/** One of the user's settings. */
@Component({
  selector: 'page-sub-settings',
  imports: [CardTerminal, ChangePin, PAGE, PrintQueue, ProfilePhoto, StartTab],
  template: `
    <app-page-header [title]="setting.name | translate" />
    <ion-content>
      @switch (setting.type) {
        @case ('PIN') {
          <app-change-pin (changed)="close()" />
        }
        @case ('DP') {
          <app-profile-photo />
        }
        @case ('POS') {
          <app-card-terminal />
        }
        @case ('DEFSCREEN') {
          <app-start-tab />
        }
        @case ('PRINTQ') {
          <app-print-queue />
        }
      }
    </ion-content>
  `,
  styles: 'ion-content > * { display: block; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SubSettings {
  protected readonly close = closer();

  setting!: SettingItem;
}
