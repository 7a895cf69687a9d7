import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { OrderDirective } from '../../../core/records/order';
import type { About } from '../../../core/screen/about';
import { closer } from '../../../core/screen/leaving';
import type { CartDirective } from '../cart';
import type { DirectCharge } from '../charges';
import { ChargePicker } from './charge-picker';
import { OrderPicker } from './order-picker';
import type { OrderPlace } from './picking';

/** What was chosen: of one directive, with nothing else in it, or services to charge. */
export interface Picked {
  directive?: OrderDirective;
  charges?: DirectCharge[];
}

/** Lets staff choose what is ordered or charged. Without a patient, it places the order by itself. */
@Component({
  selector: 'page-directivesModal',
  imports: [ChargePicker, OrderPicker],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (directCharges) {
      <app-charge-picker [about]="about" (chosen)="close({ charges: $event })" (closed)="close()" />
    } @else {
      <app-order-picker
        [first]="data === 'all' ? undefined : data?.directiveCode"
        [place]="patient"
        [cart]="cart ?? []"
        [nonPatient]="!!nonPatient"
        (chosen)="close({ directive: $event })"
        (closed)="close()"
      />
    }
  `,
})
export class DirectivesModal {
  readonly close = closer<Picked>();

  /** The directive to open at once. */
  data?: { directiveCode: string } | 'all';
  /** The visit that is ordered for. */
  patient?: OrderPlace;
  /** What is to be ordered already. */
  cart?: CartDirective[];
  /** The work is for no patient. */
  nonPatient?: boolean;
  /** Services to charge without an order are chosen, instead. */
  directCharges?: boolean;
  /** Whom those services are for. */
  about?: About;
}
