import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import type { About as Whom } from '../core/screen/about';
import { About } from './about';

export interface MenuRow<Code extends string = string> {
  text: string;
  code: Code;
  /** The name of a registered icon. */
  icon?: string;
  red?: boolean;
}

/** A short list of things to do, for a popover; gives the code of the tapped one. */
@Component({
  selector: 'app-row-menu',
  imports: [About, IonIcon, IonItem, IonLabel, IonList],
  template: `
    @if (about) {
      <div [appAbout]="about"></div>
    }
    <ion-list>
      @for (row of rows; track row) {
        <ion-item button lines="none" [detail]="false" (click)="choose.emit(row.code)">
          @if (row.icon) {
            <ion-icon slot="start" aria-hidden="true" [name]="row.icon" />
          }
          <ion-label class="ion-text-wrap" [class.bad]="row.red">{{ row.text }}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    ion-list {
      padding: var(--space-1) 0;
    }
    .bad {
      --color: var(--bad);
    }
    ion-icon {
      margin-inline-end: var(--space-3);
      color: var(--ink-soft);
    }
  `,
})
export class RowMenu<Code extends string> {
  /** Whom the menu is about: it may lie over the tapped row. */
  @Input() about?: Whom;
  @Input({ required: true }) rows: MenuRow<Code>[] = [];
  @Output() readonly choose = new EventEmitter<Code>();
}
