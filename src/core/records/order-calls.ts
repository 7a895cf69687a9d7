import { centralCall, repositoryCall } from '../server/call';
import type { Key } from '../state/types';

/** What orders and services of a visit are asked by. */
interface OfVisit {
  facilityId: Key;
  patientId: Key;
  encounterId: Key;
}

/** A service that is charged to a visit without an order. */
export interface DirectService {
  moduleId: string;
  orderId: Key;
  orderLineNumber: Key;
  /** YYYY-MM-DDTHH:mm:ss */
  chargeDate: string;
  desc: string;
}

/** A service or panel to charge, as it was chosen. */
export interface DirectServiceLine {
  serviceCode: string;
  servicePanelInd: 'S' | 'P';
  serviceQty: number | string;
  /** For what is charged by amount. */
  chargeAmount?: number | string;
}

export const placeDirectServices = repositoryCall<
  OfVisit & { patientClass: 'OP'; serviceDtls: DirectServiceLine[] },
  unknown
>('method_billing', '/placeDirectService', { saves: true });

export const getDirectServices = repositoryCall<OfVisit & { patientClass: 'OP' }, DirectService[]>(
  'method_billing',
  '/getDirectServices',
);

export const cancelDirectServices = repositoryCall<
  {
    facilityId: Key;
    patientId: Key;
    serviceDtls: Pick<DirectService, 'moduleId' | 'orderId' | 'orderLineNumber'>[];
  },
  unknown
>('method_billing', '/cancelDirectService', { saves: true });

/** How urgent an order is: routine, urgent or at once. */
export type OrderPriority = 'R' | 'U' | 'S';

/** An order that was placed for a visit. */
export interface PlacedOrder {
  orderId: Key;
  /** The line's number, under the two names that its readers know. */
  orderLineNumber: Key;
  orderLineNum: Key;
  patientId: Key;
  orderedBy: Key;
  practitionerName: string;
  /** YYYY-MM-DDTHH:mm:ss */
  orderDate: string;
  conceptCode: string;
  orderDesc: string;
  flagType: OrderPriority;
  cancelledAllowed: 'Y' | 'N';
  lineOrderStatusText: string;
}

export const getPlacedOrders = repositoryCall<OfVisit, PlacedOrder[]>(
  'method_visits',
  '/getAllCurrentOrders',
);

/** Places all that was chosen, or nothing. Work without a patient names neither patient nor visit. */
export const placeOrders = centralCall<
  {
    facilityId: Key;
    patientId?: Key;
    encounterId?: Key;
    practitionerId?: string;
    blngGroupId?: Key;
    custCode?: Key;
    directives: {
      directiveCode: string;
      concepts: { conceptCode: string; flagType: OrderPriority; noteContent?: unknown; tOutcome?: unknown }[];
    }[];
  },
  { conceptCode: string; orderId: Key; orderLineNumber: Key }[]
>(undefined, 'api/events/placeHisOrder', { saves: true });

export const cancelPlacedOrder = centralCall<
  { patientId: Key; orderId: Key; orderLine: Key; practitionerId?: string; facilityId: Key },
  unknown
>(undefined, 'api/events/cancelHisOrder', { saves: true });
