import { sameKey } from '../../../core/server/same-key';
import { showDate } from '../../../core/texts/dates';
import type { NewVisit } from './new-visit';

/** A new visit as the order page takes it; the time is that of the order. */
export function orderFor(
  { patient, practitioner, facilityId, clinic, payer, created }: NewVisit,
  now = new Date(),
) {
  const encounterId = created!.encounterId!;
  const number = Number(encounterId);
  return {
    patient,
    encounter: {
      // Only where that loses nothing: "0012" and "12-345" are no numbers.
      encounterId: sameKey(number, encounterId) ? number : encounterId,
      practitionerName: practitioner?.practitionerName,
      facilityId,
      patientId: patient.patientId,
      clinicCode: clinic?.clinicCode,
      visitDateTime: showDate(now, 'dashedClock'),
      billingGroup: payer.group?.billingGroupName,
    },
  };
}
