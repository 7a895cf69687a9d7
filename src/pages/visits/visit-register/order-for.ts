import dayjs from 'dayjs';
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
      visitDateTime: dayjs(now).format('DD-MMM-YYYY h:mm a'),
      billingGroup: payer.group?.billingGroupName,
    },
  };
}
