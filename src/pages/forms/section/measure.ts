import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowDown, arrowUp, checkmark } from 'ionicons/icons';
import type { Mark as Marked, Section } from '../../../core/forms/form-record';
import { markOf, normalRangeOf } from '../../../core/forms/measures';
import { readAnswer } from '../../../core/forms/reading';
import type { LabelKey } from '../../../core/texts/labels';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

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

/** A measured value once more, with what is normal for it. */
@Component({
  selector: 'app-measure',
  imports: [Mark, TranslatePipe],
  template: `
    @if (value) {
      <strong class="ltr">{{ value }}</strong>
      <app-mark [mark]="markOf(section)" />
    } @else if (section.type === 'slider') {
      <span class="soft">{{ 'Select_a_value_cform' | translate }}</span>
    }
    @if (normalRangeOf(section); as range) {
      <span class="soft">
        {{ 'Normal_Range_cform' | translate }} : <span class="ltr">({{ range.low }} - {{ range.high }})</span>
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: 0 var(--space-2);
      padding: 0 var(--space-4) 8px;
    }
    :host(.middle) {
      justify-content: center;
      margin: auto;
      padding: 0;
    }
    :host(:not(.middle)) .soft {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Measure {
  @Input({ required: true }) section!: Section;
  protected readonly markOf = markOf;
  protected readonly normalRangeOf = normalRangeOf;

  protected get value(): string {
    return readAnswer(this.section, () => '');
  }
}
