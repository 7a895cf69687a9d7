import { ChangeDetectionStrategy, Component, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { addIcons } from 'ionicons';
import { calendar, call, checkmark, closeCircle, create, documentText, people } from 'ionicons/icons';
import type { About } from '../../../core/screen/about';
import { RowMenu, type MenuRow } from '../../../widgets/row-menu';

/** An action that a page offers for one of its rows; its name comes translated. */
export interface MoreAction {
  name: string;
  icon: string;
  code: string;
}

// The names by which pages ask for these icons; ion-icon looks them up in lower case.
addIcons({
  call,
  'md-checkmark': checkmark,
  'md-create': create,
  'md-paper': documentText,
  'md-close-circle': closeCircle,
  peoplewalk: people,
  reshedledappt: calendar,
});

/** The actions of a row; closes with the code of the tapped one. */
@Component({
  selector: 'page-queue-more',
  imports: [RowMenu],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-row-menu [about]="about" [rows]="rows" (choose)="close($event)" />',
})
export class QueueMore implements OnInit {
  readonly close = closer<string>();

  moreList!: MoreAction[];
  /** Whom the row is about. */
  about?: About;
  protected rows: MenuRow[] = [];

  ngOnInit(): void {
    this.rows = this.moreList.map(({ name, icon, code }) => ({
      text: name,
      icon,
      code,
      red: code === 'FORCEBOOK',
    }));
  }
}
