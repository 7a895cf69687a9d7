import type { FormContent, TopicOutcome } from '../forms/form-record';
import { centralCall, repositoryCall, type ServerReply } from '../server/call';
import type { Key } from '../state/types';
import type { Amount } from '../texts/money';
import type { ServiceCharge } from './visit-calls';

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
  /** What the patient pays for it, as far as it is known; the servers take it from what is charged by amount. */
  chargeAmount?: number | string;
}

/** What services would cost in a visit; it saves nothing. */
export const getDirectCharges = repositoryCall<
  OfVisit & { patientClass: 'OP'; serviceDtls: DirectServiceLine[] },
  ServiceCharge[]
>('method_billing', '/getBillingServiceCharge');

export const placeDirectServices = repositoryCall<
  OfVisit & { patientClass: 'OP'; serviceDtls: DirectServiceLine[] },
  unknown
>('method_billing', '/placeDirectService', { saves: 'once' });

export const getDirectServices = repositoryCall<OfVisit & { patientClass: 'OP' }, DirectService[]>(
  'method_billing',
  '/getDirectServices',
  { list: true },
);

export const cancelDirectServices = repositoryCall<
  {
    facilityId: Key;
    patientId: Key;
    serviceDtls: Pick<DirectService, 'moduleId' | 'orderId' | 'orderLineNumber'>[];
  },
  unknown
>('method_billing', '/cancelDirectService', { saves: 'once' });

/** How urgent an order is: routine, urgent or at once. */
export type OrderPriority = 'R' | 'U' | 'S';

/** An order that was placed for a visit. */
export interface PlacedOrder {
  orderId: Key;
  /** The line's number has one of two names. */
  orderLineNumber?: Key;
  orderLineNum?: Key;
  patientId: Key;
  orderedBy: Key;
  practitionerName: string;
  /** An ISO text or milliseconds. */
  orderDate?: string | number;
  conceptCode: string;
  orderDesc: string;
  flagType: OrderPriority;
  cancelledAllowed: 'Y' | 'N';
  lineOrderStatusText: string;
}

export const getPlacedOrders = repositoryCall<OfVisit, PlacedOrder[]>(
  'method_visits',
  '/getAllCurrentOrders',
  { appToken: true, unjudged: true },
);

/** What an order is estimated to cost the patient; the first line also names who pays. */
export interface EstimateLine {
  orderCatalog: Key;
  netAmount: Amount;
  blngGroupId?: Key;
  custCode?: Key;
}

export const getServiceAmount = repositoryCall<
  OfVisit & { patientClass: 'OP'; catalogCodes: string[]; blngGroupId?: Key; custCode?: Key },
  EstimateLine[]
>('method_outpatients', '/getServiceAmount');

/** An earlier order of the same thing. */
export interface EarlierOrder {
  catalogCode: Key;
  /** YYYY-MM-DDTHH:mm:ss, as the other one. */
  startDateTime: string;
  catalogDesc?: string;
  orderedAt?: string;
  orderedByName?: string;
  lineOrderStatusText?: string;
}

/** Finds earlier orders; `stopDuplicateOrders` means that the same must not be ordered again. */
export const checkDuplicateOrders = repositoryCall<
  {
    patientId: Key;
    visitId: Key;
    directiveCode: string;
    /** Now, with the offset from UTC; empty for prescriptions, which have their own start dates. */
    dateTime: string;
    concepts: string[] | { conceptCode: string; dateTime: unknown }[];
  },
  EarlierOrder[],
  ServerReply<EarlierOrder[]> & { stopDuplicateOrders?: boolean }
>('method_visits', '/duplicateOrderCheck');

/** How often something was ordered in a visit, for what may be ordered only so often. */
export const checkEventForEncounter = centralCall<
  { directiveCode: string; conceptCode?: string; encounterId?: Key; patientId?: Key },
  { count?: number }
>(undefined, 'api/events/checkEventForEncounter', { bare: true });

/** One thing to order, as it is sent. */
export interface OrderedConcept {
  conceptCode: string;
  flagType: OrderPriority;
  noteContent?: FormContent;
  tOutcome?: TopicOutcome[];
}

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
      concepts: OrderedConcept[];
    }[];
  },
  { conceptCode: string; orderId: Key; orderLineNumber: Key }[]
>(undefined, 'api/events/placeHisOrder', { saves: 'once' });

export const cancelPlacedOrder = centralCall<
  { patientId: Key; orderId: Key; orderLine: Key; practitionerId?: string; facilityId: Key },
  unknown
>(undefined, 'api/events/cancelHisOrder', { saves: 'once', unjudged: true });

/** Prints the label of an order line once more. */
export const printPlacedOrder = centralCall<
  { patientId: Key; orderId: Key; orderLine: Key; practitionerId?: string },
  unknown
>(undefined, 'api/events/printHisOrder', { saves: true });
