import { centralCall } from '../server/call';
import type { Key } from '../state/types';

/** What was paid in advance. */
export interface PrepaidPayment {
  transactionId: string;
  amount: string | number;
  refNo: string;
}

/** Finds what a patient has paid under a reference, or for an appointment. */
export const getTransactionByRef = centralCall<
  { patientId: Key; refNumber: string } | { appointmentNo: Key },
  PrepaidPayment
>('method_payments', '/getTransactionByRef');
