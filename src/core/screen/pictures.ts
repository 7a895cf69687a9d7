import { Injectable, inject } from '@angular/core';
import { camera, type PictureOptions, type PictureSource } from '../../platform/camera';
import { Dialogs } from './dialogs';
import type { LabelKey } from '../texts/labels';
import { Resource } from '../state/resource';

/** The pictures that a page asks the user for. */
@Injectable({ providedIn: 'root' })
export class Pictures {
  private readonly resource = inject(Resource);
  private readonly dialogs = inject(Dialogs);
  private isOpen = false;

  /** Asks where the picture is to come from; nothing when the user wants none. */
  askSource(title: LabelKey, camera: LabelKey, library: LabelKey): Promise<PictureSource | undefined> {
    return this.dialogs.ask<PictureSource>({
      title: this.resource.label(title),
      buttons: [
        { text: this.resource.label(camera), value: 'camera' },
        { text: this.resource.label(library), value: 'library' },
      ],
    });
  }

  /**
   * One picture as a data address; nothing when the user cancels, or after trouble, which they are told. A second tap
   * opens no second camera.
   */
  async take(options: PictureOptions): Promise<string | undefined> {
    if (this.isOpen) return undefined;
    this.isOpen = true;
    try {
      return await camera.take(options);
    } catch (problem) {
      this.resource.showError(problem, 'no_picture_cam');
      return undefined;
    } finally {
      this.isOpen = false;
    }
  }
}
