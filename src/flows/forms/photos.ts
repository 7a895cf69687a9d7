import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import type { Section } from '../../core/forms/form-record';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { StoredFiles } from '../files/stored-files';

/** The photos of a section side by side, stored ones and those still on the phone; a tap shows one whole. */
@Component({
  selector: 'app-photos',
  imports: [TranslatePipe],
  template: `
    @for (photo of photos; track photo) {
      <button
        type="button"
        [attr.aria-label]="('photo_view' | translate) + ' ' + ($index + 1)"
        (click)="files.show(photo)"
      >
        @if (photo.startsWith('data:') ? photo : files.addressOf(photo); as address) {
          <img [src]="address" alt="" />
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
    button {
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
  protected readonly files = inject(StoredFiles);

  protected get photos(): string[] {
    const { selected, selectedPic = [] } = this.section;
    return [...(Array.isArray(selected) ? (selected as string[]) : []), ...selectedPic];
  }
}
