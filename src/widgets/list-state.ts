import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** How a list stands: "busy" while it loads, "failed" when that went wrong, "ready" afterwards. */
export type LoadState = 'busy' | 'failed' | 'ready';

/** Stands in the place of a list that has nothing to show: busy, failed with another try, or empty with a text. */
@Component({
  selector: 'app-list-state',
  imports: [IonButton, IonSpinner, TranslatePipe],
  template: `
    @switch (state) {
      @case ('busy') {
        <ion-spinner [attr.aria-label]="'show_loading_msg' | translate" />
      }
      @case ('failed') {
        <p>{{ 'could_not_load_list' | translate }}</p>
        <ion-button fill="outline" (click)="again.emit()">{{ 'try_again_list' | translate }}</ion-button>
      }
      @default {
        <p>{{ empty }}</p>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-3);
      padding: 48px var(--space-5);
      color: var(--ink-soft);
      text-align: center;
    }

    /* Large text is read without scrolling, even below a high header. */
    p {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { role: 'status' },
})
export class ListState {
  @Input({ required: true }) state!: LoadState;
  @Input() empty = '';
  @Output() readonly again = new EventEmitter<void>();
}
