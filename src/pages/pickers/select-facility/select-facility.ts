import { ChangeDetectionStrategy, Component, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmark } from 'ionicons/icons';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { sameKey } from '../../../core/server/same-key';
import type { Key, Params } from '../../../core/state/types';

addIcons({ checkmark });

/** Which fields of a row hold its key and its text. */
interface Columns {
  key: string;
  text: string;
}

/** A short list to pick from: facilities, or what a flag says. Closes with the row that was tapped. */
@Component({
  selector: 'page-select-facility',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    @for (columns of lists; track columns) {
      <ion-list lines="full">
        @for (row of fArray; track row) {
          <ion-item button [detail]="false" (click)="close(row)">
            <ion-label class="ion-text-wrap">{{ textOf(row, columns) }}</ion-label>
            @if (isCurrent(row, columns)) {
              <ion-icon
                slot="end"
                name="checkmark"
                color="success"
                role="img"
                [attr.aria-label]="'chosen_pick' | translate"
              />
            }
          </ion-item>
        }
      </ion-list>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: 'ion-list { padding: 0; }',
})
export class SelectFacility implements OnInit {
  readonly close = closer<object>();

  fArray?: object[];
  fId?: Key;
  isTown?: boolean;
  isPrefix?: boolean;
  isRelation?: boolean;

  protected lists: Columns[] = [];

  ngOnInit(): void {
    if (this.isTown) this.lists.push({ key: 'townCode', text: 'townDesc' });
    if (this.isPrefix) this.lists.push({ key: 'code', text: 'desc' });
    if (this.isRelation) this.lists.push({ key: 'code', text: 'desc' });
    if (!this.lists.length) this.lists.push({ key: 'fId', text: 'name' });
  }

  textOf(row: object, { text }: Columns): unknown {
    return (row as Params)[text];
  }

  isCurrent(row: object, { key }: Columns): boolean {
    return sameKey((row as Params)[key] as Key, this.fId);
  }
}
