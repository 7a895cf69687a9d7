import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { createOutline, trashOutline } from 'ionicons/icons';
import type { About } from '../../../core/screen/about';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { LabelKey } from '../../../core/texts/labels';
import { hundredths } from '../../../core/texts/money';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { discountProblem } from '../../../flows/payment/discount';
import { AboutCard } from '../../../widgets/about';
import { FORM } from '../../../widgets/form';
import { ModalHeader } from '../../../widgets/modal-header';

addIcons({ createOutline, trashOutline });

/** In percent of the bill, or as an amount. */
type DiscountMode = 'PER' | 'AMT';

/** "SET" gives what was entered, "MOD" and "REM" change and remove what stands, "GRP" and "ITM" go on to services. */
type Action = '' | 'SET' | 'MOD' | 'REM' | 'GRP' | 'ITM';

export interface DiscountPopResult {
  type: Action;
  discountMode: DiscountMode;
  discountValue?: string;
}

/** Asks for the discount on a whole bill, or what to do with the discount that stands. */
@Component({
  selector: 'page-edit-discount-pop',
  imports: [AboutCard, FORM, IonButton, IonIcon, ModalHeader, TranslatePipe],
  templateUrl: './edit-discount-pop.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      min-height: 0;
    }
    .heading {
      margin-bottom: var(--space-3);
    }
    ion-button {
      margin: var(--space-3) var(--space-4);
    }
    .others {
      border-top: 1px solid var(--line);
    }
  `,
})
export class editDiscountPopPage {
  private readonly resource = inject(Resource);
  readonly close = closer<DiscountPopResult>();

  /** "ADD" asks for a discount, "EDIT" what to do with the one that stands. */
  action!: 'ADD' | 'EDIT';
  discountValue?: string;
  discountMode!: DiscountMode;
  /** Whose bill it is. */
  about!: About;
  /** What the discount is taken off. */
  billAmount!: string | number;

  protected readonly modes = [
    { value: 'PER', text: '%' },
    { value: 'AMT', text: this.resource.currency },
  ] as const;

  protected readonly problem = (typed: string): LabelKey | undefined => {
    const isPercent = this.discountMode === 'PER';
    if (!discountProblem(hundredths(this.billAmount), isPercent ? 'P' : 'A', typed)) return undefined;
    return isPercent
      ? 'Discount_percent_should_be_less_than_editPop'
      : 'Discount_amount_should_be_less_than_editPop';
  };

  /** Ten percent are not ten riyals. */
  protected changeMode(mode: DiscountMode): void {
    this.discountMode = mode;
    this.discountValue = '';
  }

  protected end(type: Action): void {
    const { discountMode, discountValue } = this;
    void this.close({ type, discountMode, discountValue: Number(discountValue) ? discountValue : undefined });
  }
}
