import dayjs from 'dayjs';
import { CANCELLED, CHECKED_OUT } from '../../src/core/records/visit';
import type { PaymentMode } from '../../src/core/records/payment';
import { takeForVisit, today } from '../appointments-book';
import { orderOf, placeDirect, placeOrder } from '../orders';
import { addVisit, type PracticeVisit } from '../visits';
import type { World } from '../world';
import { addBill, addPayment, cancelBills, now } from './billing';
import { leftOf, sum, type Charge, type PracticeBill } from './books';
import { registrationBill } from './registration';

const CLERK = { resourceId: 'R1001', name: 'Amina Rahal' };
const HOSPITAL = '10';

/** A time some days from today, at the latest now. */
const at = (days: number, time: string) => {
  const moment = `${dayjs().add(days, 'day').format('YYYY-MM-DD')}T${time}:00`;
  return days || moment < now() ? moment : now();
};

/** A payment of so many whole hundredths at the counter. */
function paid(
  world: World,
  bill: PracticeBill,
  amount: number,
  mode: PaymentMode = 'CA',
  reference?: string,
) {
  const { date, facilityId, patientId } = bill;
  const parts = [{ mode, amount, reference }];
  return addPayment(world, { bill, date, facilityId, patientId, parts, by: CLERK.name });
}

/** Puts services on a bill of their day; it is settled unless something else was paid. */
function billed(world: World, charges: Charge[], amount = sum(charges.map(leftOf))): PracticeBill {
  const { facilityId, patientId, encounterId, date } = charges[0]!;
  const bill = addBill(world, { facilityId, patientId, encounterId, date, charges });
  if (amount) paid(world, bill, amount);
  return bill;
}

type Plan = Pick<PracticeVisit, 'patientId' | 'clinicCode' | 'visitDateTime'> &
  Partial<Omit<PracticeVisit, 'encounterId'>>;

/** A visit and what it costs, which nobody has billed yet. */
function visited(world: World, plan: Plan): [PracticeVisit, Charge[]] {
  const clinic = world.clinics.find(({ clinicCode }) => clinicCode === plan.clinicCode)!;
  const weekday = new Date(plan.visitDateTime).getDay();
  const present = world.practitioners.filter(({ works }) => works[plan.clinicCode]?.includes(weekday));
  return addVisit(
    world,
    {
      facilityId: clinic.facilityId,
      practitionerId: present[world.visits.length % present.length]!.practitionerId,
      serviceCode: clinic.services[0],
      visitTypeCode: 'NEW',
      visitStatusCode: CHECKED_OUT,
      billingGroupCode: 'CASH',
      ...plan,
    },
    CLERK,
  );
}

/** Everything that the hospital has done for its patients so far. */
export function openBooks(world: World): void {
  for (const plan of pastVisits(world)) billed(world, visited(world, plan)[1]);
  knownPatients(world);
  queueOfToday(world);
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
  const plans = patients.flatMap(({ patientId, dob = '', gender }, index) =>
    Array.from({ length: 25 - (index % 20) }, (_, count): Plan | undefined => {
      const isMissed = count % 4 === 2;
      const isWalkIn = count % 4 === 1;
      const slot = (index * 7 + count) % 12;
      const time = `${String(8 + Math.floor(slot / 3)).padStart(2, '0')}:${String((slot % 3) * 20).padStart(2, '0')}`;
      const visitDateTime = at(-12 - count * 53, time);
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

/** Patients whom trials and tests begin with; the README tells of them. */
function knownPatients(world: World): void {
  const order = (visit: PracticeVisit, directive: string, concept: string) =>
    placeOrder(world, visit, [orderOf(world, HOSPITAL, directive, concept)], CLERK)[0]!;
  const direct = (visit: PracticeVisit, serviceCode: string, chargeAmount?: string) =>
    placeDirect(
      world,
      visit,
      [{ serviceCode, servicePanelInd: 'S', serviceQty: 1, chargeAmount }],
      CLERK,
    )[0]!;
  const on = (date: string, charges: Charge[]) => charges.map((charge) => Object.assign(charge, { date }));
  const deposited = (patientId: string, date: string, amount: number, mode: PaymentMode) =>
    addPayment(world, {
      patientId,
      facilityId: HOSPITAL,
      date,
      parts: [{ mode, amount }],
      by: CLERK.name,
    });

  // Karim Haddad is with the practitioner, who has ordered tests.
  deposited('7001200', at(-3, '09:15'), 100_00, 'CA');
  const [karims, karimsOwn] = visited(world, {
    patientId: '7001200',
    clinicCode: 'GENM1',
    visitDateTime: at(0, '08:05'),
    visitStatusCode: '05',
  });
  billed(world, karimsOwn);
  order(karims, 'LAB', 'LAB001');
  order(karims, 'RAD', 'RAD001');
  order(karims, 'LAB', 'LAB002');

  // Layla Haddad has three bills to settle: one untouched, one partly paid, and one that owes her money.
  const yesterday = at(-1, '10:25');
  const [before, beforeOwn] = visited(world, {
    patientId: '7001207',
    clinicCode: 'GENM1',
    visitDateTime: yesterday,
  });
  billed(world, beforeOwn);
  const care = [
    order(before, 'LAB', 'LAB003'),
    order(before, 'MED', 'MED001'),
    order(before, 'MED', 'MED002'),
  ];
  billed(world, on(yesterday, [...care, direct(before, 'HOME', '75.25')]), 50_00);
  billed(world, on(yesterday, [direct(before, 'HOME', '-20.00')]), 0);
  const [skin, skinOwn] = visited(world, {
    patientId: '7001207',
    clinicCode: 'DERM1',
    visitDateTime: at(0, '08:10'),
  });
  billed(world, [...skinOwn, order(skin, 'LAB', 'LAB001')], 0);
  const [bones, bonesOwn] = visited(world, {
    patientId: '7001207',
    clinicCode: 'ORTH1',
    visitDateTime: at(0, '08:40'),
    visitTypeCode: 'FUP',
  });
  billed(world, [...bonesOwn, direct(bones, 'HOME', '80.00')]);

  // Yousef Mansour has paid for his appointment of today.
  const appointment = world.appointments.find(
    ({ patient, date }) => patient.patientId === '7001214' && date === today(),
  )!;
  appointment.visitTypeCode = 'NEW';
  world.paidInAdvance.push({
    refNo: 'PRE2',
    transactionId: 'ADV2',
    amount: '200.00',
    patientId: '7001214',
    appointmentNo: appointment.appointmentNo,
  });

  // Moza Al-Sulaiti registered last week, and came yesterday.
  const registration = registrationBill(world, '7001249', HOSPITAL, 'CASH', CLERK, at(-6, '09:40'));
  paid(world, registration, 150_00);
  const [, mozas] = visited(world, {
    patientId: '7001249',
    clinicCode: 'EYE1',
    visitDateTime: at(-1, '11:00'),
    visitTypeCode: 'FUP',
  });
  billed(world, mozas);

  // Hamad Al-Sulaiti has a dressing to pay for, and may have money back for another and a deposit.
  deposited('7001256', at(-2, '08:50'), 250_00, 'CR');
  const [hamads, hamadsOwn] = visited(world, {
    patientId: '7001256',
    clinicCode: 'ORTH1',
    visitDateTime: at(0, '08:20'),
    visitStatusCode: '03',
  });
  billed(world, hamadsOwn);
  const cancelled = direct(hamads, 'DRSG');
  const bill = addBill(world, {
    facilityId: HOSPITAL,
    patientId: '7001256',
    encounterId: hamads.encounterId,
    charges: [cancelled],
  });
  paid(world, bill, leftOf(cancelled), 'CHQ', '004417');
  cancelBills(world, [bill]);
  cancelled.isCancelled = true;
  direct(hamads, 'DRSG');
  order(hamads, 'RAD', 'RAD001').discount = 20_00;
}

/** Who is in the general and the cardiology clinic now, by appointment and without. */
function queueOfToday(world: World): void {
  const STATES = [CHECKED_OUT, CHECKED_OUT, '05', '03', '01', '01'];
  const coming = world.appointments.filter(({ date, patient }) => date === today() && patient.patientId);
  const early = coming.filter(
    ({ clinic, time }) => ['GENM1', 'CARD1'].includes(clinic.clinicCode) && time < '10:00',
  );
  for (const [index, booked] of early.slice(0, 6).entries()) {
    const { clinic, practitioner, patient, time, visitTypeCode } = booked;
    const plan = {
      patientId: String(patient.patientId),
      clinicCode: clinic.clinicCode,
      practitionerId: practitioner.practitionerId,
      visitTypeCode,
      visitDateTime: at(0, time),
      visitStatusCode: STATES[index]!,
    };
    const [visit, own] = visited(world, plan);
    Object.assign(
      visit,
      takeForVisit(world, visit.encounterId, { ...visit, appointmentNo: booked.appointmentNo }),
      { addedDate: booked.addedDate },
    );
    billed(world, own);
  }
  const walkIns = world.patients.filter(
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
    const [, own] = visited(world, plan);
    if (plan.visitStatusCode === CANCELLED) for (const charge of own) charge.isCancelled = true;
    else billed(world, own);
  }
}
