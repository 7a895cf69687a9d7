/*
 * Gives the world its history: past visits with their bills, then the known patients, then today's
 * queue. All of it goes through one FrontDesk, which picks a practitioner by the number of visits
 * so far unless the plan names one, so the order of the steps decides who sees whom. Dates are
 * counted from today, and the rest follows from the places of patients and appointments in their
 * lists, not from chance.
 */
import { CANCELLED, CHECKED_OUT } from '../../src/core/records/visit';
import { today } from '../dates';
import { givePlace } from '../visits';
import type { World } from '../world';
import { FrontDesk, HOSPITAL, at, type Plan } from './front-desk';
import { knownPatients } from './known-patients';

/** Everything that the hospital has done for its patients so far. */
export function openBooks(world: World): void {
  const desk = new FrontDesk(world);
  for (const plan of pastVisits(world)) desk.bill(desk.visit(plan)[1]);
  // Comes before the queue, because it changes the visit type of an appointment of today, and the
  // queue copies that type from the appointments it takes in.
  knownPatients(desk);
  queueOfToday(desk);
}

/** Some years of visits, each where somebody of that age would go. What was missed stands elsewhere. */
function pastVisits({ patients, clinics }: World): Plan[] {
  const near = clinics.filter(
    ({ facilityId, clinicCode }) => facilityId === HOSPITAL && clinicCode !== 'VACC1',
  );
  const of = (specialities: string[]) =>
    near.filter(({ specialityCode }) => specialities.includes(specialityCode));
  const forChildren = of(['PAED', 'DENT', 'ENT', 'OPHT']);
  const forMen = near.filter((clinic) => !of(['PAED', 'OBGY']).includes(clinic));
  const forWomen = near.filter((clinic) => !of(['PAED']).includes(clinic));
  // The first patient gets 25 rounds, the twentieth 6, and then it starts again at 25. Rounds lie
  // 53 days apart, going back from 12 days ago.
  const plans = patients.flatMap(({ patientId, dob = '', gender }, index) =>
    Array.from({ length: 25 - (index % 20) }, (_, count): Plan | undefined => {
      const isMissed = count % 4 === 2;
      const isWalkIn = count % 4 === 1;
      const slot = (index * 7 + count) % 12;
      // Three times an hour from 08:00 to 11:40: slot 10 gives 8 + 3 hours and 1 * 20 minutes, so
      // 11:20.
      const time = `${String(8 + Math.floor(slot / 3)).padStart(2, '0')}:${String((slot % 3) * 20).padStart(2, '0')}`;
      const visitDateTime = at(-12 - count * 53, time);
      // Counts calendar years only. Without a date of birth the year is 0, so the patient counts
      // as grown up and no visit is dropped as too early.
      const age = Number(visitDateTime.slice(0, 4)) - Number(dob.slice(0, 4));
      if (isMissed || visitDateTime < dob) return undefined;
      const fitting = age < 16 ? forChildren : gender === 'F' ? forWomen : forMen;
      return {
        patientId,
        clinicCode: fitting[(index + count) % fitting.length]!.clinicCode,
        visitDateTime,
        visitTypeCode: count % 3 ? 'FUP' : 'NEW',
        appointmentNo: isWalkIn ? undefined : String(300_000 + index * 100 + count),
        appointmentTime: isWalkIn ? undefined : time,
        addedDate: isWalkIn ? undefined : at(-18 - count * 53, '10:05'),
      };
    }),
  );
  return plans
    .filter((plan) => plan !== undefined)
    .sort((one, other) => (one.visitDateTime < other.visitDateTime ? -1 : 1));
}

/** Who is in the general and the cardiology clinic now, by appointment and without. */
function queueOfToday(desk: FrontDesk): void {
  const { appointments, patients } = desk.world;
  const STATES = [CHECKED_OUT, CHECKED_OUT, '05', '03', '01', '01'];
  const coming = appointments.filter(({ date, patient }) => date === today() && patient.patientId);
  const early = coming.filter(
    ({ clinic, time }) => ['GENM1', 'CARD1'].includes(clinic.clinicCode) && time < '10:00',
  );
  // At most six, as STATES has one code for each place.
  for (const [index, booked] of early.slice(0, 6).entries()) {
    const { clinic, practitioner, patient, time, visitTypeCode } = booked;
    // For a booking later than now, `at` gives the present time, so nobody has arrived in the
    // future.
    const plan = {
      patientId: String(patient.patientId),
      clinicCode: clinic.clinicCode,
      practitionerId: practitioner.practitionerId,
      visitTypeCode,
      visitDateTime: at(0, time),
      visitStatusCode: STATES[index]!,
    };
    const [visit, own] = desk.visit(plan);
    givePlace(desk.world, visit, { ...plan, facilityId: HOSPITAL, appointmentNo: booked.appointmentNo });
    desk.bill(own);
  }
  const walkIns = patients.filter(
    ({ patientId, dob = '' }) =>
      dob < '2000' && !coming.some(({ patient }) => String(patient.patientId) === patientId),
  );
  for (const [index, { patientId }] of walkIns.slice(-5).entries()) {
    const plan = {
      patientId,
      clinicCode: 'GENM1',
      visitDateTime: at(0, `08:${String(12 + index * 9)}`),
      visitStatusCode: [CANCELLED, '05', '03', '01', '01'][index]!,
    };
    const [, own] = desk.visit(plan);
    // A cancelled visit keeps its charges, marked as cancelled, and gets no bill.
    if (plan.visitStatusCode === CANCELLED) for (const charge of own) charge.isCancelled = true;
    else desk.bill(own);
  }
}
