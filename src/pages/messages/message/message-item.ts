import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowUndoOutline, pricetagOutline, thumbsUp } from 'ionicons/icons';
import type { TeamMessage } from '../../../core/records/team-messages';
import { sameKey } from '../../../core/server/same-key';
import { Resource } from '../../../core/state/resource';
import { PLACEHOLDER_PHOTO } from '../../../core/state/signed-in-user';
import { showDate } from '../../../core/texts/dates';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { StoredFiles } from '../../../flows/files/stored-files';

addIcons({ arrowUndoOutline, pricetagOutline, thumbsUp });

/** One message of a thread, and what its reader can do with it. */
@Component({
  selector: 'app-message-item',
  imports: [IonIcon, TranslatePipe],
  templateUrl: './message-item.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrls: ['../quote.css', './message-item.css'],
})
export class MessageItem {
  private readonly resource = inject(Resource);
  protected readonly files = inject(StoredFiles);

  @Input({ required: true }) message!: TeamMessage;
  /** The reader says that they have seen it. */
  @Output() readonly seen = new EventEmitter<void>();
  @Output() readonly answer = new EventEmitter<void>();

  protected readonly noPhoto = PLACEHOLDER_PHOTO;
  protected readonly showDate = showDate;

  /** The reader's own mark, where the message is meant for them. */
  protected get own() {
    return this.message.users?.find(({ id }) => sameKey(id, this.resource.personId));
  }

  protected get look(): 'urgent' | 'mine' | undefined {
    if (this.message.priority) return 'urgent';
    return this.own && 'mine';
  }
}
