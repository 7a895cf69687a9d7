import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { cameraOutline, closeOutline, imagesOutline } from 'ionicons/icons';
import { Dialogs } from '../../../core/screen/dialogs';
import { Pictures } from '../../../core/screen/pictures';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { PLACEHOLDER_PHOTO, type StoredUser } from '../../../core/state/signed-in-user';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { fileOf, type PictureSource } from '../../../platform/camera';
import { store } from '../../../platform/store';
import { changePhoto } from '../preference-calls';

addIcons({ cameraOutline, closeOutline, imagesOutline });

const PHOTO_NAME = 'random.png';

/** The photo by which colleagues know the user. */
@Component({
  selector: 'app-profile-photo',
  imports: [IonIcon, TranslatePipe],
  template: `
    <img #photo [src]="resource.personUrl || noPhoto" alt="" (error)="photo.src = noPhoto" />
    <div class="sheet">
      @if (hasOwn) {
        <button type="button" class="list-row" (click)="removePhoto()">
          <ion-icon name="close-outline" aria-hidden="true" /> {{ 'remove_photo_sS' | translate }}
        </button>
      }
      <button type="button" class="list-row" (click)="take('camera')">
        <ion-icon name="camera-outline" aria-hidden="true" /> {{ 'Camera_update_photo_pAt' | translate }}
      </button>
      <button type="button" class="list-row" (click)="take('library')">
        <ion-icon name="images-outline" aria-hidden="true" /> {{ 'Gallery_update_photo_pAt' | translate }}
      </button>
    </div>
  `,
  styles: `
    img {
      display: block;
      width: 160px;
      height: 160px;
      margin: var(--space-5) auto;
      border-radius: 50%;
      object-fit: cover;
    }
    .list-row {
      display: flex;
      align-items: center;
      gap: var(--space-3);
    }
    ion-icon {
      flex: none;
      color: var(--ink-soft);
      font-size: 1.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfilePhoto {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly pictures = inject(Pictures);
  protected readonly noPhoto = PLACEHOLDER_PHOTO;

  protected get hasOwn(): boolean {
    const { personUrl } = this.resource;
    return !!personUrl && personUrl !== PLACEHOLDER_PHOTO;
  }

  protected async take(source: PictureSource): Promise<void> {
    const picture = await this.pictures.take({
      source,
      width: 100,
      height: 100,
      format: 'png',
      edit: true,
      front: true,
    });
    if (picture) await this.uploadPhoto(picture);
  }

  private async uploadPhoto(picture: string): Promise<void> {
    const upload = await fileOf(picture);
    const saved = await this.server.saveFile(
      changePhoto,
      async () => ({ ...this.fields, upload }),
      PHOTO_NAME,
      {
        busy: 'Uploading_photo_sS',
        failed: 'photo_upload_error_sS',
      },
    );
    if (saved.end !== 'done') return;
    await this.use(saved.reply.data?.filePublicLink);
    await this.dialogs.toast(this.resource.label('photo_upload_success_sS'), 3000);
  }

  protected async removePhoto(): Promise<void> {
    const saved = await this.server.saveFile(changePhoto, async () => this.fields, PHOTO_NAME);
    if (saved.end === 'done') await this.use();
  }

  private get fields() {
    return { filename: PHOTO_NAME, personId: String(this.resource.personId) };
  }

  /** Shows the photo everywhere, and at the next sign-in. */
  private async use(photoUrl = ''): Promise<void> {
    const { mobileNo: mobile, countryCode, personId, personName } = this.resource;
    this.resource.personUrl = photoUrl || PLACEHOLDER_PHOTO;
    const user: StoredUser = { mobile, countryCode, personId, personName, photoUrl };
    await store.set('userContext', JSON.stringify(user));
  }
}
