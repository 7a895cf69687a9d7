import { answersIn, sendable } from '../../core/forms/filling';
import type { OrderConcept, OrderDirective } from '../../core/records/order';
import type { EstimateLine, OrderedConcept, placeOrders } from '../../core/records/order-calls';
import { sameKey } from '../../core/server/same-key';
import { readAmount, sum } from '../../core/texts/money';
import { mustBeFilled } from './forms';

/** What was chosen from a directive, on its way to be ordered. */
export interface CartDirective extends OrderDirective {
  /** The server takes no second order of the same. */
  stopsDuplicates?: boolean;
}

type Ordered = Parameters<NonNullable<(typeof placeOrders)['types']>>[0]['directives'];

/** Puts in what was chosen from a directive; one that takes a single concept keeps the last. */
export function addToCart(cart: CartDirective[], chosen: OrderDirective): CartDirective {
  let held = cart.find(({ directiveCode }) => directiveCode === chosen.directiveCode);
  if (!held) cart.push((held = { ...chosen, concepts: [] }));
  held.concepts = [...(held.allowMultiple ? held.concepts : []), ...chosen.concepts];
  return held;
}

/** Whether the cart has the same, from whatever directive. */
export const isHeld = (cart: readonly CartDirective[], { id }: OrderConcept): boolean =>
  cart.some(({ concepts }) => concepts.some((held) => held.id === id));

/** What leaves the cart when something else of its directive comes in, which takes one. */
export const replacedBy = (
  cart: readonly CartDirective[],
  { directiveCode, allowMultiple }: OrderDirective,
): OrderConcept | undefined =>
  allowMultiple ? undefined : cart.find((held) => held.directiveCode === directiveCode)?.concepts[0];

/** Takes something out; a directive goes with its last concept. */
export function takeOut(cart: readonly CartDirective[], concept: OrderConcept): CartDirective[] {
  for (const held of cart) held.concepts = held.concepts.filter((each) => each !== concept);
  return cart.filter(({ concepts }) => concepts.length);
}

/** Notes what each concept is estimated to cost, and gives the whole in hundredths; nothing where that is not told. */
export function takeEstimate(
  cart: readonly CartDirective[],
  lines: readonly EstimateLine[],
): number | undefined {
  const amounts = lines
    .map(({ netAmount }) => readAmount(netAmount))
    .filter((amount) => amount !== undefined);
  if (!lines.length || amounts.length < lines.length) return undefined;
  for (const concept of cart.flatMap(({ concepts }) => concepts)) {
    concept.netAmount = lines.find(({ orderCatalog }) => sameKey(orderCatalog, concept.id))?.netAmount;
  }
  return sum(amounts);
}

/** The earlier order of something that must not be ordered again; nothing when all may go out. */
export const forbidden = (cart: readonly CartDirective[]): OrderConcept | undefined =>
  cart
    .filter(({ stopsDuplicates }) => stopsDuplicates)
    .flatMap(({ concepts }) => concepts)
    .find(({ old }) => old);

/** Something whose form must be filled, and is not. */
export const unfilled = (cart: readonly CartDirective[]) =>
  cart
    .flatMap((held) => held.concepts.map((concept) => ({ held, concept })))
    .find(({ concept }) => mustBeFilled(concept) && !concept.tOutcome);

/** Something as it is ordered: with its form, where that was submitted. */
const orderOf = ({ id, flagType = 'R', noteContent, tOutcome }: OrderConcept): OrderedConcept => ({
  conceptCode: id,
  flagType,
  ...(tOutcome && noteContent && { noteContent: sendable(noteContent) }),
  ...(tOutcome?.length && { tOutcome }),
});

export const orderedOf = (cart: readonly CartDirective[]): Ordered =>
  cart.map(({ directiveCode, concepts }) => ({ directiveCode, concepts: concepts.map(orderOf) }));

/** What has come into the cart since the rest of it was sent, also in the place of the same with another dose. */
export const notOrdered = (cart: readonly CartDirective[], sent: Ordered): CartDirective[] =>
  cart
    .map((held) => {
      const { concepts = [] } = sent.find(({ directiveCode }) => directiveCode === held.directiveCode) ?? {};
      const isSent = (concept: OrderConcept) => concepts.some((one) => isSame(one, orderOf(concept)));
      return { ...held, concepts: held.concepts.filter((concept) => !isSent(concept)) };
    })
    .filter(({ concepts }) => concepts.length);

const isSame = (one: OrderedConcept, other: OrderedConcept): boolean =>
  sameKey(one.conceptCode, other.conceptCode) &&
  one.flagType === other.flagType &&
  answersOf(one) === answersOf(other);

const answersOf = ({ noteContent }: OrderedConcept): string =>
  answersIn(noteContent ? [{ noteContent }] : []);
