import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '../../core/texts/translate.pipe';
import { StoredFiles } from '../files/stored-files';

/** A drawing that is stored, or still on the phone. One that can't be had says so: it must not look empty. */
@Component({
  selector: 'app-drawing',
  imports: [IonButton, TranslatePipe],
  template: `
    @if (isBroken || files.isLost(path)) {
      <p>
        {{ 'could_not_load_list' | translate }}
        <ion-button fill="clear" size="small" (click)="tryAgain()">
          {{ 'try_again_list' | translate }}
        </ion-button>
      </p>
    } @else if (files.addressOf(path); as address) {
      <img [src]="address" alt="" (error)="isBroken = true" />
    }
  `,
  styles: `
    :host,
    img {
      display: block;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
    p {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Drawing {
  @Input({ required: true }) path!: string;
  protected readonly files = inject(StoredFiles);
  protected isBroken = false;

  protected tryAgain(): void {
    this.isBroken = false;
    void this.files.loadAgain();
  }
}
