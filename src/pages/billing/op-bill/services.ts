import type { OrderLine, UnbilledService } from '../../../core/records/bill';
import { groupData } from '../../../core/texts/group';
import { amountText, hundredths, readExactly, rounded, sum } from '../../../core/texts/money';
import { chargeOf, payableOf } from '../../../flows/payment/sums';
import type { BillDiscount } from './discounts';

/** A service on its way to a bill; amounts are hundredths, and not rounded yet. */
export interface Line {
  key: string;
  service: UnbilledService;
  /** What the patient would pay without any discount. */
  charge: number;
  /** The discount that the service came with. */
  own: number;
}

/** Services of one kind. */
export interface Group {
  code: string;
  name: string;
  lines: Line[];
}

/** What the patient pays for a service before staff give a discount. */
export const leftOf = ({ charge, own }: Line): number => charge - own;

/** The services that can be billed. */
export const linesOf = (groups: readonly Group[]): Line[] =>
  groups.flatMap(({ lines }) => lines).filter(({ service }) => !service.isServiceCancelled);

/** The services by kind, in the order in which the kinds first come; fails when an amount cannot be read. */
export function readServices(services: readonly UnbilledService[]): Group[] {
  const lines = services.map((service) => {
    const { moduleId, orderId, orderLine, discountAmount, isServiceCancelled } = service;
    const own = isServiceCancelled ? 0 : (readExactly(discountAmount) ?? 0);
    const charge = isServiceCancelled ? 0 : chargeOf(service) + own;
    return { key: [moduleId, orderId, orderLine].join(), service, charge, own };
  });
  return groupData(lines, ({ service }) => service.directiveCode).map((same) => {
    const { directiveCode: code, directiveDesc: name } = same[0]!.service;
    return { code, name, lines: same };
  });
}

/** What a bill is made of. */
export interface BillParts {
  groups: readonly Group[];
  discount?: BillDiscount;
  /** What may be taken from the patient's deposit. */
  deposit: number;
  /** The facility's rule for whole amounts. */
  rounding: string;
}

/** How the amount to pay comes about, in hundredths. */
export function sumsOf({ groups, discount, deposit, rounding }: BillParts) {
  const lines = linesOf(groups);
  const own = rounded(sum(lines.map((line) => line.own)));
  const charges = rounded(sum(lines.map(leftOf))) + own;
  const given = hundredths(discount?.fields.discAmount);
  const sums = payableOf(charges - own, { discount: given, deposit, rounding });
  const exact = charges - own - sums.discount - sums.deposit;
  return { ...sums, charges, discount: own + sums.discount, rounding: sums.payable - exact };
}

/** What the save tells of the services and what is taken off them. */
export function billingOf(parts: BillParts) {
  const taken = parts.discount?.lines ?? {};
  return {
    serviceDtls: linesOf(parts.groups).map(
      ({ key, service: { orderId, orderLine, moduleId } }): OrderLine & { discAmount: string } => ({
        orderId,
        orderLine,
        moduleId,
        discAmount: amountText(taken[key] ?? 0),
      }),
    ),
    ...parts.discount?.fields,
    depositAdjAmount: amountText(sumsOf(parts).deposit),
  };
}
