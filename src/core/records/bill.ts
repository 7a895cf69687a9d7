import type { Key } from '../state/types';
import type { Amount } from '../texts/money';

/** A patient's bill, wherever bills are listed. */
export interface Bill {
  /** Type and number, joined by "/". */
  billNo: string;
  facilityId?: Key;
  patientId?: Key;
  encounterId?: Key;
  /** YYYY-MM-DDTHH:mm:ss */
  billDate?: string;
  clinicName?: string;
  /** "R" marks a registration bill. */
  episodeType?: string;
  billAmount?: Amount;
  /** What is still to be paid; below zero, the patient gets it. */
  billOutStanding?: Amount;
  /** The last payment. */
  receiptNo?: string;
  settlementType?: string;
  /** The reference of that payment, by the name that the servers give it. */
  settelemntDocRef?: string;
}

/** What tells one ordered service from all others. */
export interface OrderLine {
  orderId: Key;
  orderLine: Key;
  moduleId: string;
}

/** A service on its way to a bill, or on one. */
export interface BillService extends OrderLine {
  facilityId?: Key;
  patientId?: Key;
  /** The kind of service. */
  directiveCode: string;
  directiveDesc: string;
  serviceDesc: string;
  /** The full price. */
  serviceGrossAmount: Amount;
  /** The patient's part of the price, before any discount. */
  totalServicePayable?: Amount;
  /** A discount that the service came with. */
  discountAmount?: Amount;
  /** Whether staff may give a discount on it. */
  allowAdhocDiscount: 'Y' | 'N';
  isServiceCancelled?: boolean;
}

export interface UnbilledService extends BillService {
  /** The patient's part less the discount that the service came with. */
  unbilledAmount?: Amount;
  /** On the first service alone: the patient's deposit that is still free. */
  unadjustedDeposit?: Amount;
}

/** Who a bill is for. */
export interface BillHeader {
  patientId: Key;
  patientName: string;
  age?: string;
  sex?: string;
  episodeType: string;
  practitionerName?: string;
  /** YYYY/MM/DD HH:mm */
  billDate: string;
}

export interface BillTotal {
  billAmount?: Amount;
  discAmount?: Amount;
  depositAdjAmount?: Amount;
  paidAmount?: Amount;
  totalOutstanding?: Amount;
}

/** One bill in full; the header and the totals are lists of one. */
export interface BillDetail {
  billHdr?: BillHeader[];
  serviceDetails?: BillService[];
  billTotal?: BillTotal[];
}
