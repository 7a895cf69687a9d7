import { showDate } from '../../../core/texts/dates';
import type { NewVisit } from './new-visit';

/** A new visit as the order page takes it; the time is that of the order. */
export function orderFor(
  { patient, practitioner, facilityId, clinic, payer, created }: NewVisit,
  now = new Date(),
) {
  return {
    patient,
    encounter: {
      encounterId: parseInt(String(created?.encounterId), 10),
      practitionerName: practitioner?.practitionerName,
      facilityId,
      patientId: patient.patientId,
      clinicCode: clinic?.clinicCode,
      visitDateTime: showDate(now, 'dashedClock'),
      billingGroup: payer.group?.billingGroupName,
    },
  };
}
