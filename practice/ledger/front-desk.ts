import dayjs from 'dayjs';
import type { PaymentMode } from '../../src/core/records/payment';
import { CHECKED_OUT } from '../../src/core/records/visit';
import { sum } from '../../src/core/texts/money';
import { DAY, now } from '../dates';
import { orderOf, placeDirect, placeOrder } from '../orders';
import { addVisit, type PracticeVisit } from '../visits';
import type { World } from '../world';
import { addBill, addPayment } from './billing';
import { leftOf, type Charge, type Payment, type PracticeBill } from './books';

export const HOSPITAL = '10';
export const CLERK = { resourceId: 'R1001', name: 'Amina Rahal' };

/** A time some days from today, at the latest now. */
export function at(days: number, time: string): string {
  const moment = `${dayjs().add(days, 'day').format(DAY)}T${time}:00`;
  return days || moment < now() ? moment : now();
}

/** What is to be told of a visit; the rest is as usual. */
export type Plan = Pick<PracticeVisit, 'patientId' | 'clinicCode' | 'visitDateTime'> &
  Partial<Omit<PracticeVisit, 'encounterId'>>;

/** The work of a clerk before a trial or test begins. */
export class FrontDesk {
  constructor(readonly world: World) {}

  /** A visit and what it costs, which nobody has billed yet. */
  visit(plan: Plan): [PracticeVisit, Charge[]] {
    const { clinics, practitioners, visits } = this.world;
    const clinic = clinics.find(({ clinicCode }) => clinicCode === plan.clinicCode)!;
    const weekday = new Date(plan.visitDateTime).getDay();
    const present = practitioners.filter(({ works }) => works[plan.clinicCode]?.includes(weekday));
    const usual = {
      facilityId: clinic.facilityId,
      practitionerId: present[visits.length % present.length]!.practitionerId,
      serviceCode: clinic.services[0],
      visitTypeCode: 'NEW',
      visitStatusCode: CHECKED_OUT,
      billingGroupCode: 'CASH',
    };
    return addVisit(this.world, { ...usual, ...plan }, CLERK);
  }

  order(visit: PracticeVisit, directive: string, concept: string): Charge {
    const line = orderOf(this.world, visit.facilityId, directive, concept);
    const [charge] = placeOrder(this.world, visit, [line], CLERK);
    return Object.assign(charge!, { date: visit.visitDateTime });
  }

  /** Charges a service without an order, by rate or by an amount. */
  charge(visit: PracticeVisit, serviceCode: string, chargeAmount?: string): Charge {
    const line = { serviceCode, servicePanelInd: 'S', serviceQty: 1, chargeAmount } as const;
    const [charge] = placeDirect(this.world, visit, [line], CLERK);
    return Object.assign(charge!, { date: visit.visitDateTime });
  }

  /** Puts services on a bill of their day; it is settled unless something else was paid. */
  bill(charges: Charge[], amount = sum(charges.map(leftOf))): PracticeBill {
    const { facilityId, patientId, encounterId, date } = charges[0]!;
    const bill = addBill(this.world, { facilityId, patientId, encounterId, date, charges });
    if (amount) this.take(bill, amount);
    return bill;
  }

  take(bill: PracticeBill, amount: number, mode: PaymentMode = 'CA', reference?: string): Payment {
    const { date, facilityId, patientId } = bill;
    const parts = [{ mode, amount, reference }];
    return addPayment(this.world, { bill, date, facilityId, patientId, parts, by: CLERK.name });
  }

  deposit(patientId: string, date: string, amount: number, mode: PaymentMode): Payment {
    const parts = [{ mode, amount }];
    return addPayment(this.world, { patientId, facilityId: HOSPITAL, date, parts, by: CLERK.name });
  }
}
