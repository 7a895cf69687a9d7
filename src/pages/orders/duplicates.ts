import type { OrderConcept, OrderDirective } from '../../core/records/order';
import { checkDuplicateOrders, type EarlierOrder } from '../../core/records/order-calls';
import { sameKey } from '../../core/server/same-key';
import { pageServer } from '../../core/server/server';
import type { Key } from '../../core/state/types';
import { showDate } from '../../core/texts/dates';

/**
 * Gives a page its look for earlier orders: `await this.findEarlier(visit, directive, concepts)` notes with the
 * concepts what it found, or that it failed, and tells whether the same must not be ordered again; nothing when nobody
 * knows. Unlike a load, it can't be given up.
 */
export function duplicateFinder() {
  const server = pageServer();
  return async (
    { patientId, encounterId: visitId }: { patientId: Key; encounterId: Key },
    directive: OrderDirective,
    concepts: OrderConcept[],
  ): Promise<boolean | undefined> => {
    const { directiveCode } = directive;
    const found = await server.inquire(
      checkDuplicateOrders,
      { patientId, visitId, directiveCode, ...soughtBy(directive, concepts, new Date()) },
      { busy: 'Running_duplicate_check_sCart', tell: 'log' },
    );
    for (const concept of concepts) concept.isUnchecked = found.end !== 'done';
    if (found.end !== 'done') return undefined;
    noteEarlier(concepts, found.reply.data ?? []);
    return !!found.reply.stopDuplicateOrders;
  };
}

/** The section of a prescription that holds its start. */
const START = 'PRESSTART';

const startsOf = ({ id, noteContent }: OrderConcept) =>
  (noteContent?.topics ?? [])
    .flatMap(({ sections }) => sections ?? [])
    .filter(({ domainCode }) => domainCode === START)
    .map(({ selected }) => ({ conceptCode: id, dateTime: selected }));

/** What earlier orders are looked for by: prescriptions by their start dates, all else by now. */
export function soughtBy({ directiveControls }: OrderDirective, concepts: OrderConcept[], now: Date) {
  return directiveControls.isPrescription === 'Y'
    ? { dateTime: '', concepts: concepts.flatMap(startsOf) }
    : { dateTime: showDate(now, 'moment'), concepts: concepts.map(({ id }) => id) };
}

/** Notes with each concept the latest of its earlier orders. */
export function noteEarlier(concepts: OrderConcept[], found: readonly EarlierOrder[]): void {
  for (const concept of concepts) {
    concept.old = found
      .filter(({ catalogCode }) => sameKey(catalogCode, concept.id))
      .reduce<EarlierOrder | undefined>(
        (latest, order) => (latest && latest.startDateTime >= order.startDateTime ? latest : order),
        undefined,
      );
  }
}
