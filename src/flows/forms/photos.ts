import { ChangeDetectionStrategy, Component, Input, booleanAttribute, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { closeCircle } from 'ionicons/icons';
import type { Section } from '../../core/forms/form-record';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { StoredFiles } from '../files/stored-files';

addIcons({ closeCircle });

/** The photos of a section side by side, stored ones and those still on the phone; a tap shows one whole. */
@Component({
  selector: 'app-photos',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (photo of photos; track photo) {
      @let name = ('photo_view' | translate) + ' ' + ($index + 1);
      <div>
        <button type="button" [attr.aria-label]="name" (click)="files.show(photo)">
          @if (files.addressOf(photo); as address) {
            <img [src]="address" alt="" />
          }
        </button>
        @if (editable && isOnPhone(photo)) {
          <button
            type="button"
            class="remove"
            [attr.aria-label]="('remove_cform' | translate) + ': ' + name"
            (click)="remove(photo)"
          >
            <ion-icon name="close-circle" aria-hidden="true" />
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
    div {
      position: relative;
    }
    .remove {
      position: absolute;
      inset: 0 0 auto auto;
      width: var(--tap);
      height: var(--tap);
      background: none;
      color: var(--bad);
      font-size: 26px;
    }
    button:first-child {
      width: 100px;
      height: 100px;
      padding: 0;
      border-radius: 9px;
      overflow: hidden;
      background: var(--ground);
    }
    img {
      width: 100px;
      height: 100px;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Photos {
  @Input({ required: true }) section!: Section;
  /** Photos can be taken out again until they are uploaded. */
  @Input({ transform: booleanAttribute }) editable = false;
  protected readonly files = inject(StoredFiles);

  protected get photos(): string[] {
    const { selected, selectedPic = [] } = this.section;
    return [...(Array.isArray(selected) ? (selected as string[]) : []), ...selectedPic];
  }

  protected isOnPhone(photo: string): boolean {
    return !!this.section.selectedPic?.includes(photo);
  }

  protected remove(photo: string): void {
    this.section.selectedPic = this.section.selectedPic?.filter((one) => one !== photo);
  }
}
