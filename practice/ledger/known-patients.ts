import { today } from '../dates';
import { HAMAD, KARIM, LAYLA, MOZA, YOUSEF } from '../families';
import { cancelBills } from './billing';
import { leftOf } from './books';
import { CLERK, HOSPITAL, at, type FrontDesk } from './front-desk';
import { registrationBill } from './registration';

/** What the patients have behind them whom trials and tests begin with. */
export function knownPatients(desk: FrontDesk): void {
  karim(desk);
  layla(desk);
  yousef(desk);
  moza(desk);
  hamad(desk);
}

/** Is with the practitioner, who has ordered tests. */
function karim(desk: FrontDesk): void {
  const patientId = KARIM;
  desk.deposit(patientId, at(-3, '09:15'), 100_00, 'CA');
  const visitDateTime = at(0, '08:05');
  const [visit, own] = desk.visit({
    patientId,
    clinicCode: 'GENM1',
    visitDateTime,
    visitStatusCode: '05',
  });
  desk.bill(own);
  for (const concept of ['LAB001', 'RAD001', 'LAB002']) desk.order(visit, concept.slice(0, 3), concept);
}

/** Has three bills to settle: one untouched, one partly paid, and one that owes them money. */
function layla(desk: FrontDesk): void {
  const patientId = LAYLA;
  const [before, beforeOwn] = desk.visit({
    patientId,
    clinicCode: 'GENM1',
    visitDateTime: at(-1, '10:25'),
  });
  desk.bill(beforeOwn);
  const care = ['LAB003', 'MED001', 'MED002'].map((code) => desk.order(before, code.slice(0, 3), code));
  desk.bill([...care, desk.charge(before, 'HOME', '75.25')], 50_00);
  desk.bill([desk.charge(before, 'HOME', '-20.00')], 0);

  const [skin, skinOwn] = desk.visit({ patientId, clinicCode: 'DERM1', visitDateTime: at(0, '08:10') });
  desk.bill([...skinOwn, desk.order(skin, 'LAB', 'LAB001')], 0);
  const [bones, bonesOwn] = desk.visit({
    patientId,
    clinicCode: 'ORTH1',
    visitDateTime: at(0, '08:40'),
    visitTypeCode: 'FUP',
  });
  desk.bill([...bonesOwn, desk.charge(bones, 'HOME', '80.00')]);
}

/** Has paid for an appointment of today. */
function yousef({ world }: FrontDesk): void {
  const patientId = YOUSEF;
  const appointment = world.appointments.find(
    ({ patient, date }) => patient.patientId === patientId && date === today(),
  )!;
  appointment.visitTypeCode = 'NEW';
  const { appointmentNo } = appointment;
  const payment = { refNo: 'PRE2', transactionId: 'ADV2', amount: '200.00' };
  world.paidInAdvance.push({ ...payment, patientId, appointmentNo });
}

/** Registered last week, and came yesterday. */
function moza(desk: FrontDesk): void {
  const patientId = MOZA;
  const bill = registrationBill(desk.world, patientId, HOSPITAL, 'CASH', CLERK, at(-6, '09:40'));
  desk.take(bill, 150_00);
  const [, own] = desk.visit({ patientId, clinicCode: 'EYE1', visitDateTime: at(-1, '11:00') });
  desk.bill(own);
}

/** Has a dressing to pay for, and may have money back: for another one, paid by cheque, and a deposit. */
function hamad(desk: FrontDesk): void {
  const patientId = HAMAD;
  desk.deposit(patientId, at(-2, '08:50'), 250_00, 'CR');
  const visitDateTime = at(0, '08:20');
  const [visit, own] = desk.visit({
    patientId,
    clinicCode: 'ORTH1',
    visitDateTime,
    visitStatusCode: '03',
  });
  desk.bill(own);
  const dressing = desk.charge(visit, 'DRSG');
  const bill = desk.bill([dressing], 0);
  desk.take(bill, leftOf(dressing), 'CHQ', '004417');
  cancelBills(desk.world, [bill]);
  dressing.isCancelled = true;
  desk.charge(visit, 'DRSG');
  desk.order(visit, 'RAD', 'RAD001').discount = 20_00;
}
