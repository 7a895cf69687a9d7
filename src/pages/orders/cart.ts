import type { OrderConcept, OrderDirective } from '../../core/records/order';
import type { EstimateLine, placeOrders } from '../../core/records/order-calls';
import { sameKey } from '../../core/server/same-key';
import { hundredths, sum } from '../../core/texts/money';

/** What was chosen from a directive, on its way to be ordered. */
export interface CartDirective extends OrderDirective {
  /** The server takes no second order of the same. */
  stopsDuplicates?: boolean;
}

type Ordered = Parameters<NonNullable<(typeof placeOrders)['types']>>[0]['directives'];

/**
 * Puts in what was chosen from a directive, each concept once. One that is there stays as it is, unless its form was
 * filled anew. A directive that takes one concept keeps the last.
 */
export function addToCart(cart: CartDirective[], chosen: OrderDirective): CartDirective {
  let held = cart.find(({ directiveCode }) => directiveCode === chosen.directiveCode);
  if (!held) cart.push((held = { ...chosen, concepts: [] }));
  const { concepts } = held;
  for (const concept of chosen.concepts) {
    const at = concepts.findIndex(({ id }) => id === concept.id);
    if (at < 0) concepts.push({ ...concept, flagType: 'R' });
    else if (concept.tOutcome) concepts[at] = { ...concept, flagType: concepts[at]!.flagType };
  }
  if (!held.allowMultiple) held.concepts = concepts.filter(({ id }) => id === chosen.concepts.at(-1)?.id);
  return held;
}

/** Takes something out; a directive goes with its last concept. */
export function takeOut(cart: readonly CartDirective[], concept: OrderConcept): CartDirective[] {
  for (const held of cart) held.concepts = held.concepts.filter((each) => each !== concept);
  return cart.filter(({ concepts }) => concepts.length);
}

/** Notes what each concept is estimated to cost, and gives the whole in hundredths. */
export function takeEstimate(cart: readonly CartDirective[], lines: readonly EstimateLine[]): number {
  for (const concept of cart.flatMap(({ concepts }) => concepts)) {
    concept.netAmount = lines.find(({ orderCatalog }) => sameKey(orderCatalog, concept.id))?.netAmount;
  }
  return sum(lines.map(({ netAmount }) => hundredths(netAmount)));
}

/** The earlier order of something that must not be ordered again; nothing when all may go out. */
export const forbidden = (cart: readonly CartDirective[]): OrderConcept | undefined =>
  cart
    .filter(({ stopsDuplicates }) => stopsDuplicates)
    .flatMap(({ concepts }) => concepts)
    .find(({ old }) => old);

/** The cart as it is ordered. */
export const orderedOf = (cart: readonly CartDirective[]): Ordered =>
  cart.map(({ directiveCode, concepts }) => ({
    directiveCode,
    concepts: concepts.map(({ id, flagType = 'R', noteContent, tOutcome }) => ({
      conceptCode: id,
      flagType,
      ...(noteContent && { noteContent }),
      ...(tOutcome?.length && { tOutcome }),
    })),
  }));
