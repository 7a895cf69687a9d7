import type { Handing } from './hand-off';
import type { PatientInfo } from '../core/records/patient';
import type { Key, NextStep, Params } from '../core/state/types';

/** A free slot of today, chosen on the diary board for a patient who is yet to be found. */
export interface FreeSlot {
  slot: Params;
  dateTime: string;
  selectedDr: { practId?: Key; practName?: string };
  selectedClinic: { clinicCode?: Key; clinicName?: string };
  service?: { serviceCode?: Key; serviceName?: string };
  visitType?: { visitTypeCode?: Key; visitTypeName?: string };
}

/** "V" registers a walk-in visit, "VC" one by appointment. */
export type VisitKind = 'V' | 'VC';

/** The page that the chosen patient is handed on to: what the search was for, else a new visit. */
export function handOffOf(
  patient: PatientInfo,
  { next, slot, visit }: { next?: NextStep; slot?: FreeSlot; visit?: VisitKind },
): Handing {
  const { patientId } = patient;
  const step = next?.step ?? 'VIS';
  const aptData = next ? next.scope?.aptData : slot && appointmentOf(slot);
  if (step === 'BAPT') {
    const content = aptData
      ? { ...next?.scope, aptData: { ...aptData, patient } }
      : { patientInfo: patient, fromVisit: 'VISIT' as const };
    return { step, content };
  }
  if (step === 'VIS' && aptData) {
    return { step, content: { appointment: { apt: aptData, patientInfo: patient } } };
  }
  const kind = visit ?? next?.scope?.['visit'];
  const byAppointment = step === 'VIS' && kind === 'VC';
  const content = byAppointment ? { patientId, actionForApptWalkin: 'QMOPVSTREGBYAPT' } : { patientId };
  return { step, content } as Handing;
}

/** The free slot as the appointment that a visit is registered for. */
function appointmentOf({ slot, dateTime, selectedDr, selectedClinic, service, visitType }: FreeSlot): Params {
  return {
    slot,
    dateTime,
    clinicCode: selectedClinic.clinicCode,
    clinicName: selectedClinic.clinicName,
    practitionerId: selectedDr.practId,
    practitionerName: selectedDr.practName,
    serviceCode: service?.serviceCode,
    serviceName: service?.serviceName,
    visitTypeCode: visitType?.visitTypeCode,
    visitTypeDesc: visitType?.visitTypeName,
  };
}
