import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowDown, arrowUp, checkmark } from 'ionicons/icons';
import type { Mark as Marked } from '../../core/forms/form-record';
import type { LabelKey } from '../../core/texts/labels';
import { TranslatePipe } from '../../core/texts/translate.pipe';

addIcons({ arrowDown, arrowUp, checkmark });

const SIGNS: Record<string, { icon: string; name: LabelKey; look: string }> = {
  H: { icon: 'arrow-up', name: 'high_cform', look: 'refused' },
  L: { icon: 'arrow-down', name: 'low_cform', look: 'refused' },
  normal: { icon: 'checkmark', name: 'normal_cform', look: 'good' },
};

/** How a result stands to what is normal; nothing where that is not known. */
@Component({
  selector: 'app-mark',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (sign; as sign) {
      <ion-icon [name]="sign.icon" [class]="sign.look" role="img" [attr.aria-label]="sign.name | translate" />
    }
  `,
  styles: `
    ion-icon {
      color: var(--signal);
      font-size: 1.25em;
      vertical-align: -0.2em;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Mark {
  /** "" is a normal one, too. */
  @Input({ required: true }) mark: Marked | string | undefined;

  protected get sign() {
    return this.mark === undefined ? undefined : SIGNS[this.mark || 'normal'];
  }
}
