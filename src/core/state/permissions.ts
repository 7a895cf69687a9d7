import { FUNCTIONS, type Right } from './functions';
import type { HomeConcept } from './types';

/** What a user may do. */
export type Permissions = Record<Right, boolean>;

export function permissionsOf(concepts: readonly Pick<HomeConcept, 'concept_id'>[]): Permissions {
  const held = new Set(concepts.map((concept) => concept.concept_id));
  return Object.fromEntries(
    Object.entries(FUNCTIONS).flatMap(([code, entry]) =>
      'right' in entry ? [[entry.right, held.has(code)]] : [],
    ),
  ) as Permissions;
}

export const noPermissions = () => permissionsOf([]);

/** What other screens offer only to users who hold an option, each with the option's code. */
export const OPTIONS = {
  allowCancelBill: 'CANCELB',
  allowCancelReceipt: 'CANCELRCPT',
  allowCancelAppt: 'CANCELAPPT',
  allowReschedule: 'RESCHEDULEAPPT',
  allowNewPatientWhileBookAppt: 'ALLOWNEWPATBKAPPT',
} as const;

export function allowedBy(options: readonly string[]): Record<keyof typeof OPTIONS, boolean> {
  return Object.fromEntries(
    Object.entries(OPTIONS).map(([flag, code]) => [flag, options.includes(code)]),
  ) as Record<keyof typeof OPTIONS, boolean>;
}
