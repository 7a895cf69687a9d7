import type { Bill } from '../../../core/records/bill';
import type { PatientInfo } from '../../../core/records/patient';
import type { Visit } from '../../../core/records/visit';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';

export function patientOfVisit({ patientId, patientName, age, sex, dob, mobile }: Visit): PatientInfo {
  return { patientId, patientName, age, sex, dob, mobile };
}

/** The visit that a bill was made for, as far as the bill tells. */
export function visitOfBill(bill: Bill, patientId: Visit['patientId']): Visit | undefined {
  const { facilityId, encounterId, episodeType, clinicName, billDate: visitDateTime } = bill;
  return encounterId
    ? { facilityId, patientId, encounterId, episodeType, clinicName, visitDateTime }
    : undefined;
}

/** Where a visit is, or else what or whom it is for. */
export const placeOf = ({ clinicName, serviceName, practitionerName }: Visit): string =>
  clinicName || serviceName || practitionerName || '';

/** When a visit is, and who pays. */
export const detailsOf = ({ visitDate, visitDateTime, billingGroup }: Visit): string =>
  oneLine([showDate(visitDate || visitDateTime), billingGroup]);
