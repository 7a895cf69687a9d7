import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { addIcons } from 'ionicons';
import {
  calendarOutline,
  callOutline,
  checkmarkOutline,
  closeCircleOutline,
  createOutline,
  documentTextOutline,
  peopleOutline,
} from 'ionicons/icons';
import type { About } from '../../../core/screen/about';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** An action that a page offers for one of its rows; its name comes translated. */
export interface MoreAction {
  name: string;
  icon: string;
  code: string;
}

// The names by which pages ask for these icons; ion-icon looks them up in lower case.
addIcons({
  call: callOutline,
  'md-checkmark': checkmarkOutline,
  'md-create': createOutline,
  'md-paper': documentTextOutline,
  'md-close-circle': closeCircleOutline,
  peoplewalk: peopleOutline,
  reshedledappt: calendarOutline,
});

/** The actions of a row; closes with the code of the tapped one. */
@Component({
  selector: 'page-queue-more',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event.code)" (closed)="close()" />',
})
export class QueueMore implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  readonly close = closer<string>();

  moreList!: MoreAction[];
  /** Whom the row is about. */
  about?: About;

  protected choosing!: Choosing<MoreAction>;

  ngOnInit(): void {
    const { about, moreList: rows } = this;
    this.choosing = {
      title: about ? '' : this.resource.label('options_pick'),
      about,
      rows,
      reads: ({ name: text, icon, code }) => ({ text, icon, red: code === 'FORCEBOOK' }),
    };
  }
}
