import type { PaidBill } from '../../src/core/records/payment';
import type { Key } from '../../src/core/state/types';
import type { PatientRecord } from '../families';
import { now } from '../dates';
import { addBill, addCharges, settle } from './billing';
import type { PracticeBill } from './books';
import type { TerminalStatus } from '../../src/core/records/terminal';
import { takePayment, type Paying } from './paying';
import { REGISTRATION, payableBy } from './prices';
import type { Staff, World } from '../world';

/** What a registration costs, and what somebody of a billing group pays of it. */
export const registrationCharge = (billingGroup: string) => ({
  total: REGISTRATION.price,
  payable: payableBy(billingGroup, REGISTRATION.price),
});

export function registrationBill(
  world: World,
  patientId: string,
  facilityId: string,
  billingGroup: string,
  staff: Pick<Staff, 'resourceId' | 'name'>,
  date = now(),
): PracticeBill {
  const { code, name } = REGISTRATION;
  const { total: price, payable } = registrationCharge(billingGroup);
  const charges = addCharges(world, staff, [
    {
      moduleId: 'REG',
      kind: { code, name },
      serviceCode: code,
      name,
      facilityId,
      patientId,
      price,
      payable,
      date,
    },
  ]);
  return addBill(world, { facilityId, patientId, date, charges }, 'RG');
}

/** The payment of a registration, as its request carries it. */
interface RegistrationPayment {
  /** "YB" for a registration that is paid later. */
  chargeIndicator?: string;
  card?: string;
  cardNumber?: string;
  refNumber?: string;
  posTransactionId?: string;
  resHeader?: TerminalStatus;
  paymentType?: string;
  settlementType?: string;
  settlementDocRef?: string;
  bankCode?: string;
  transactionId?: string;
  saveId?: unknown;
}

function payingOf(body: RegistrationPayment): Paying {
  if (body.paymentType) return body as Paying;
  const { saveId, cardNumber: settlementDocRef = '', refNumber: bankCode = '' } = body;
  const { posTransactionId, resHeader } = body;
  const terminal = { posTransactionId, resHeader };
  return body.card === 'Y'
    ? { paymentType: 'CR', settlementType: 'CR', settlementDocRef, bankCode, ...terminal, saveId }
    : { paymentType: 'CA', settlementType: 'CA', settlementDocRef: null, bankCode: null, saveId };
}

/**
 * Registers a patient: takes the payment, unless it is to follow, then notes the patient, then the bill. A payment
 * that is refused registers nobody. Gives the bill, whose `printFormat` is the paper of the registration.
 */
export function registerPaid(
  world: World,
  staff: Staff,
  patient: PatientRecord,
  billingGroup: string,
  body: RegistrationPayment & { facilityId: Key; locale?: string },
): PaidBill {
  const { patientId } = patient;
  const { payable } = registrationCharge(billingGroup);
  const isLater = body.chargeIndicator === 'YB' || !payable;
  const paid = isLater
    ? { parts: [], writtenOff: 0 }
    : takePayment(world, patientId, payable, payingOf(body));
  const facilityId = String(body.facilityId);
  world.patients.push(Object.assign(patient, { facilityId, billingGroup }));
  const bill = registrationBill(world, patientId, facilityId, billingGroup, staff);
  return settle(world, bill, paid, staff, body.locale);
}
