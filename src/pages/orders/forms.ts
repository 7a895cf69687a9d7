import { hasForm, type FilledFormResult } from '../../core/forms/form-record';
import type { OrderConcept } from '../../core/records/order';

/** Whether something to order has a form that must be filled. */
export const mustBeFilled = (concept: OrderConcept): boolean =>
  hasForm(concept) && (concept.noteMandatory === true || concept.noteMandatory === 'Y');

/** Something to order with what came of its form. */
export const filledOf = ({ data, topicOutcome }: FilledFormResult): OrderConcept => ({
  ...(data[0] as OrderConcept),
  tOutcome: topicOutcome.filter(({ outcome }) => outcome),
});
