import type { LabelKey } from '../../../core/texts/labels';
import type { Clinic } from '../../../core/records/master-calls';
import { sameKey } from '../../../core/server/same-key';

export type ActiveVisit = Pick<Clinic, 'clinicCode' | 'specialityCode'>;

export interface VisitAlert {
  message: LabelKey;
  /** The user decides; otherwise the clinic is refused. */
  mayProceed: boolean;
}

const SPECIALITY_ALERTS: Record<string, VisitAlert> = {
  W: { message: 'patient_has_active_visit_alrt_Speciality_Warning_msg_sC', mayProceed: true },
  E: { message: 'patient_has_active_visit_alrt_Speciality_Error_msg_sC', mayProceed: false },
};

/** What to tell before a clinic is chosen for a patient who has active visits. */
export function visitAlert(
  clinic: ActiveVisit,
  visits: ActiveVisit[] = [],
  lockClinic = '',
): VisitAlert | undefined {
  if (visits.some((visit) => sameKey(visit.clinicCode, clinic.clinicCode)))
    return { message: 'patient_has_active_visit_alrt_msg_sC', mayProceed: false };
  if (visits.some((visit) => sameKey(visit.specialityCode, clinic.specialityCode)))
    return SPECIALITY_ALERTS[lockClinic];
  return undefined;
}
