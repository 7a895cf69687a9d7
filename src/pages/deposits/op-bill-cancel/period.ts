import type { Bill } from '../../../core/records/bill';
import { showDate } from '../../../core/texts/dates';

const USUAL_DAYS = 10;

/** Where the search for bills begins, unless another day is chosen. */
export function tenDaysAgo(now = new Date()): string {
  return showDate(new Date(now.getFullYear(), now.getMonth(), now.getDate() - USUAL_DAYS), 'day');
}

/** The chosen days as the server takes them, whichever is the earlier. */
export function periodOf(one: string, other: string): { fromDate: string; toDate: string } {
  const [from, to] = [one, other].sort();
  return { fromDate: showDate(from, 'sent'), toDate: showDate(to, 'sent') };
}

/** The bills to choose from. Registrations can't be cancelled; one is only shown when there is nothing else. */
export function cancellable(bills: readonly Bill[]): Bill[] {
  const others = bills.filter(({ episodeType }) => episodeType !== 'R');
  return others.length ? others : bills.slice(0, 1);
}
