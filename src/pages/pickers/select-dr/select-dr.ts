import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmark } from 'ionicons/icons';
import type { PractitionerEntry } from '../../../core/records/day-visits';
import { closer } from '../../../core/screen/leaving';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

addIcons({ checkmark });

/** The practitioners of a day, each with how much they have to do; closes with the one that was tapped. */
@Component({
  selector: 'page-select-dr',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="full">
      @for (entry of drList; track entry) {
        <ion-item button [detail]="false" (click)="close(entry)">
          <ion-label class="ion-text-wrap"
            ><bdi>{{ entry.name }}</bdi></ion-label
          >
          @if (entry.count) {
            <span slot="end" class="soft">{{ entry.count }}</span>
          }
          @if (entry.id === selectedDr?.id) {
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
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    ion-list {
      padding: 0;
    }
    [slot='end'] {
      margin-inline-start: var(--space-3);
    }
  `,
})
export class SelectDr {
  readonly close = closer<PractitionerEntry>();

  drList!: PractitionerEntry[];
  selectedDr?: PractitionerEntry;
}
