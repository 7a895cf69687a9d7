import type { Bill } from '../../../core/records/bill';
import { showDate } from '../../../core/texts/dates';
import { hundredths } from '../../../core/texts/money';

/** The last twelve months, today included. */
export function lastYear(now = new Date()): { fromDate: string; toDate: string } {
  const from = new Date(now);
  from.setFullYear(now.getFullYear() - 1);
  return { fromDate: showDate(from, 'sent'), toDate: showDate(now, 'sent') };
}

/** The bills that are settled, or those that are not, the newest first; fails when an amount cannot be read. */
export function billsThat(settled: boolean, bills: readonly Bill[]): Bill[] {
  return bills
    .filter(({ billNo, billOutStanding }) => billNo && !hundredths(billOutStanding) === settled)
    .sort((one, other) => (other.billDate ?? '').localeCompare(one.billDate ?? ''));
}
