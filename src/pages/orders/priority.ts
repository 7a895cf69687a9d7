import { inject } from '@angular/core';
import { Opener } from '../../app/pages';
import type { OrderConcept } from '../../core/records/order';
import type { OrderPriority } from '../../core/records/order-calls';
import { Resource } from '../../core/state/resource';
import { localName } from '../../core/texts/labels';

/** Gives a page the menu of an order's priority: `await this.flagMore(concept)`. */
export function priorityMenu(): (concept: OrderConcept) => Promise<void> {
  const opener = inject(Opener);
  const resource = inject(Resource);
  return async (concept) => {
    const soFar = localName(concept.label, concept.localLabel, resource.lang);
    const priority = await opener.modal('FlagMore', { type: 'ORDER', soFar });
    if (priority) concept.flagType = priority as OrderPriority;
  };
}
