import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import { Failure, Refusal } from './answers';
import { inLanguage, type PracticeClinic, type PracticePractitioner } from './clinics';
import type { PatientRecord } from './families';
import type { World } from './world';

/** The patient that a request names. */
export function patientOf({ patients }: World, patientId: Key | undefined): PatientRecord {
  const patient = patients.find((known) => sameKey(known.patientId, patientId));
  if (!patient) throw new Refusal('There is no such patient.');
  return patient;
}

/** The clinic that a request names. */
export function clinicOf(
  { clinics }: World,
  { facilityId, clinicCode }: { facilityId?: Key; clinicCode?: string },
): PracticeClinic {
  const clinic = clinics.find(
    (known) => sameKey(known.facilityId, facilityId) && known.clinicCode === clinicCode,
  );
  if (!clinic) throw new Failure(`There is no clinic ${clinicCode}.`, 404);
  return clinic;
}

/** The clinic that a request names, and the practitioner who works there. */
export function workplaceOf(
  world: World,
  asked: { facilityId: Key; clinicCode: string; practitionerId: string },
): { clinic: PracticeClinic; practitioner: PracticePractitioner } {
  const clinic = clinicOf(world, asked);
  const practitioner = world.practitioners.find((known) => known.practitionerId === asked.practitionerId);
  if (!practitioner?.works[clinic.clinicCode])
    throw new Failure(`Nobody ${asked.practitionerId} works in ${clinic.clinicCode}.`, 400);
  return { clinic, practitioner };
}

/** Where a visit is and with whom; nothing for what is no visit. */
export function namesOf(world: World, encounterId: string | undefined, locale: string | undefined) {
  const visit = world.visits.find((known) => known.encounterId === encounterId);
  const clinic = world.clinics.find(({ clinicCode }) => clinicCode === visit?.clinicCode);
  const practitioner = world.practitioners.find((known) => known.practitionerId === visit?.practitionerId);
  return {
    clinicName: clinic && inLanguage(clinic.name, locale),
    practitionerName: practitioner && inLanguage(practitioner.name, locale),
  };
}
