import type { FilledFormResult } from '../../core/forms/form-record';
import type { OrderConcept } from '../../core/records/order';

/** Something to order with what came of its form. */
export const filledOf = ({ data, topicOutcome }: FilledFormResult): OrderConcept => ({
  ...(data[0] as OrderConcept),
  tOutcome: topicOutcome.filter(({ outcome }) => outcome),
});
