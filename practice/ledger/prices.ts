import { BILLING_GROUPS } from '../masters';
import { SERVICES, VISIT_TYPES, type Name } from '../clinics';
import { Failure } from '../answers';

/** Something with a price, in whole hundredths. */
export interface Priced {
  code: string;
  name: Name;
  price: number;
}

const VISITS: Record<string, number> = { NEW: 200_00, FUP: 100_00, EMG: 300_00, CRSAPPT: 200_00 };
/** What a service adds to the price of a visit. */
const IN_VISITS: Record<string, number> = { PROC: 150_00, DRSG: 60_50, ECHO: 400_00, VACC: 75_25 };
/** Every concept of a kind of orders costs the same; other kinds cost nothing. */
const ORDERS: Record<string, number> = { LAB: 50_00, RAD: 200_00, MED: 12_75, VAC: 75_25 };

export const REGISTRATION: Priced = {
  code: 'REG',
  name: { en: 'Registration', ar: 'رسوم التسجيل' },
  price: 150_00,
};

/** What is charged without an order: by rate, by the amount that is typed, or as a panel. */
export const DIRECT: (Priced & { kind: 'SER' | 'PAN'; rateOrCharge: 'R' | 'C' })[] = [
  { code: 'DRSG', name: SERVICES['DRSG']!, price: 60_50, kind: 'SER', rateOrCharge: 'R' },
  { code: 'HOME', name: { en: 'Home care', ar: 'رعاية منزلية' }, price: 0, kind: 'SER', rateOrCharge: 'C' },
  {
    code: 'CHECKUP',
    name: { en: 'Full check-up', ar: 'فحص شامل' },
    price: 450_00,
    kind: 'PAN',
    rateOrCharge: 'R',
  },
];

/** What a visit consists of: its type, and a service where that costs extra. */
export function visitPrices(visitTypeCode: string, serviceCode?: string): Priced[] {
  const type = { code: visitTypeCode, name: VISIT_TYPES[visitTypeCode]!, price: VISITS[visitTypeCode]! };
  const extra = IN_VISITS[serviceCode ?? ''];
  return extra ? [type, { code: serviceCode!, name: SERVICES[serviceCode!]!, price: extra }] : [type];
}

export const orderPrice = (directiveCode: string): number => ORDERS[directiveCode] ?? 0;

/** Who pays for a billing group, and the group's name. */
export function billingGroup(code: string) {
  for (const payer of ['C', 'X', 'R'] as const) {
    const name = BILLING_GROUPS[payer][code];
    if (name) return { payer, name };
  }
  throw new Failure(`There is no billing group ${code}.`, 400);
}

/** The patient's part of a price: staff pay half, the insured a fifth, members of other groups nothing. */
export function payableBy(groupCode: string, price: number): number {
  const { payer } = billingGroup(groupCode);
  if (payer === 'R') return 0;
  const parts = payer === 'X' ? 5 : groupCode === 'STAFF' ? 2 : 1;
  return Math.round(price / parts);
}
