import { inject } from '@angular/core';
import { Opener } from '../../app/pages';
import type { OrderConcept } from '../../core/records/order';
import type { OrderPriority } from '../../core/records/order-calls';

/** Gives a page the menu of an order's priority: `await this.flagMore(event, concept)`. */
export function priorityMenu(): (event: Event, concept: OrderConcept) => Promise<void> {
  const opener = inject(Opener);
  return async (event, concept) => {
    const priority = await opener.popover('FlagMore', { type: 'ORDER' }, { event });
    if (priority) concept.flagType = priority as OrderPriority;
  };
}
