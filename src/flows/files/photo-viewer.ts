import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { closer } from '../../core/screen/leaving';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { ModalHeader } from '../../widgets/modal-header';

/** One picture as large as the screen; a tap brings it nearer, and another one back. */
@Component({
  selector: 'page-photo-viewer',
  imports: [IonContent, ModalHeader, TranslatePipe],
  template: `
    <app-modal-header [title]="'photo_view' | translate" (closed)="close()" />
    <ion-content [scrollX]="true">
      <button
        type="button"
        [class.near]="isNear"
        [attr.aria-pressed]="isNear"
        [attr.aria-label]="'enlarge_photo_view' | translate"
        (click)="isNear = !isNear"
      >
        <img [src]="address" alt="" />
      </button>
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ink);
    }
    button {
      display: grid;
      place-items: center;
      width: 100%;
      height: 100%;
      padding: 0;
      background: none;
    }
    button.near {
      width: 250%;
      height: auto;
      min-height: 100%;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PhotoViewer {
  protected readonly close = closer();
  protected isNear = false;

  address!: string;
}
