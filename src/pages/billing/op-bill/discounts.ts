import type { MasterReason } from '../../../core/records/master-calls';
import type { LabelKey } from '../../../core/texts/labels';
import { amountText, readAmount, rounded, sum } from '../../../core/texts/money';
import { discountOf, discountProblem, type Discount } from '../../../flows/payment/discount';
import { discountOn, type DiscountType } from '../../../flows/payment/sums';
import { leftOf, linesOf, type Group, type Line } from './services';

/** What a discount is given on: the whole bill, kinds of services, or single services. */
export type Wise = 'BILL' | 'GRP' | 'ITM';

/** A discount as it was typed. */
export interface Typed {
  type: DiscountType;
  value: string;
}

/** What was typed for each group, by its code, for each service, by its key, or for the whole bill. */
export type Entries = Record<string, Typed>;

export const WHOLE_BILL = '';

/** A discount that staff want to give. */
export interface DiscountWish {
  wise: Wise;
  entries: Entries;
  reason: MasterReason;
}

/** A discount that stands: what it takes off each service (nothing when it is on the whole bill), and all in all. */
export interface BillDiscount extends DiscountWish {
  lines: Record<string, number>;
  fields: Discount;
}

/** Some services have fixed prices. */
export const mayDiscount = (line: Line): boolean =>
  line.service.allowAdhocDiscount === 'Y' && !line.service.isServiceCancelled && leftOf(line) > 0;

export const leftOn = (lines: readonly Line[]): number => sum(lines.map(leftOf));

/** Staff give no more where every service has a discount that is fixed. */
export const takesDiscount = (lines: readonly Line[]): boolean =>
  leftOn(lines) > 0 && lines.some(({ own, service }) => !own || service.allowAdhocDiscount === 'Y');

/** What is wrong with an entry for services on which so much is left to pay. */
export const problemOf = (left: number, entry: Typed | undefined): LabelKey | undefined =>
  entry && discountProblem(left, entry.type, entry.value);

/** What the entries take off each service, by its key; too much counts as nothing. */
export function takenOff(groups: readonly Group[], wise: Wise, entries: Entries): Record<string, number> {
  const taken: Record<string, number> = {};
  const take = (lines: Line[], entry: Typed | undefined) => {
    if (!entry || problemOf(leftOn(lines), entry)) return;
    // Each service takes its share of the rounded whole, so that a group loses exactly its percentage.
    let left = 0;
    let off = 0;
    for (const line of lines) {
      left += leftOf(line);
      const whole = discountOn(left, entry.type, entry.value);
      taken[line.key] = whole - off;
      off = whole;
    }
  };
  for (const { code, lines } of groups) {
    const open = lines.filter(mayDiscount);
    if (wise === 'GRP') take(open, entries[code]);
    if (wise === 'ITM') for (const line of open) take([line], entries[line.key]);
  }
  return taken;
}

/** The discount as it can be given; nothing when the entries take nothing off, or too much. */
export function billDiscount(groups: readonly Group[], wish: DiscountWish): BillDiscount | undefined {
  const { wise, entries, reason } = wish;
  const lines = takenOff(groups, wise, entries);
  const given = amountText(sum(Object.values(lines)));
  const entry: Typed = wise === 'BILL' ? entries[WHOLE_BILL]! : { type: 'A', value: given };
  // Money that goes back can make the whole less than its services.
  const charge = rounded(leftOn(linesOf(groups)));
  if (problemOf(charge, entry)) return undefined;
  const fields = discountOf(charge, entry.type, entry.value, reason);
  return readAmount(fields.discAmount) ? { wise, entries, reason, lines, fields } : undefined;
}
