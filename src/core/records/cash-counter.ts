import { repositoryCall } from '../server/call';
import { sameKey } from '../server/same-key';
import type { CashCounter, CashCounterRow, Key } from '../state/types';

export const getCashCounters = repositoryCall<{ facilityId?: Key }, { cashCounterUsers?: CashCounterRow[] }>(
  'method_billing',
  '/getCashCountersForUser',
  { locale: false },
);

export const loginCashCounter = repositoryCall<
  { facilityId: Key; cashCounterCode: string; openingBalance: string },
  unknown
>('method_billing', '/loginCashCounter', { saves: true });

/** How a user stands with the cash counters of a facility. */
export function cashCounterOf(
  rows: CashCounterRow[] | undefined,
  resourceId: string | undefined,
): CashCounter {
  if (!Array.isArray(rows) || !rows.length) return { state: 'no-user', users: [] };
  const own = rows.find((row) => row.LoginBy && sameKey(row.LoginBy, resourceId));
  if (own) return { state: 'active', counterName: own.cashCounterName, users: rows };
  const free = rows.some((row) => !row.LoginBy && !row.loginDateTime);
  return { state: free ? 'select' : 'no-select', users: rows };
}
