import type { BookingType } from '../src/core/records/appointment';
import {
  cancelVisit,
  checkOutVisit,
  createVisit,
  getVisitCharges,
  getVisits,
  reviseVisit,
  type VisitFields,
} from '../src/core/records/visit-calls';
import { CANCELLED, CHECKED_OUT, isOpen, type Visit } from '../src/core/records/visit';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import { ageOf } from '../src/core/texts/dates';
import { amountText, sum } from '../src/core/texts/money';
import type { TimelineVisit } from '../src/core/records/history-calls';
import { Failure, Refusal, type Answers } from './answers';
import {
  facilityName,
  giveBack,
  standing,
  takeForVisit,
  takePlaceAlong,
  type VisitPlace,
} from './appointments-book';
import { SERVICES, SPECIALITIES, VISIT_TYPES, inLanguage, type Name } from './clinics';
import { now, readDay, today } from './dates';
import { nameOf } from './families';
import { addBill, addCharges, cancelBills, settle } from './ledger/billing';
import { freeDeposits, leftOf, unbilledOf, type Charge } from './ledger/books';
import { agree, depositFor, discountOn, takePayment } from './ledger/paying';
import { billingGroup, payableBy, visitPrices } from './ledger/prices';
import { patientOf, workplaceOf } from './lookups';
import { needsReason } from './masters';
import { cancelCharge, directCharges } from './orders';
import type { Staff, World } from './world';

/** A visit as the hospital keeps it: by codes, whose names are looked up when somebody asks. */
export interface PracticeVisit {
  encounterId: string;
  facilityId: string;
  patientId: string;
  clinicCode: string;
  practitionerId: string;
  serviceCode?: string;
  visitTypeCode: string;
  /** YYYY-MM-DDTHH:mm:ss, local */
  visitDateTime: string;
  visitStatusCode: string;
  billingGroupCode: string;
  appointmentNo?: string;
  /** When the appointment was booked. */
  addedDate?: string;
  /** The slot that the visit takes, HH:mm; walk-ins have none. */
  appointmentTime?: string;
  bookingType?: BookingType;
}

const STATUSES: Record<string, Name> = {
  '01': { en: 'Waiting', ar: 'في الانتظار' },
  '03': { en: 'With the nurse', ar: 'لدى الممرضة' },
  '05': { en: 'With the practitioner', ar: 'لدى الطبيب' },
  [CHECKED_OUT]: { en: 'Checked out', ar: 'انتهت الزيارة' },
  [CANCELLED]: { en: 'Cancelled', ar: 'ملغاة' },
};
const WAITING = '01';

/** Visits and what they cost. */
export function visits(answers: Answers): void {
  answers.on(getVisits, ['facilityId'], (query, { world }) => {
    const { facilityId, locale } = query;
    const fits =
      'patientId' in query
        ? (visit: PracticeVisit) =>
            sameKey(visit.patientId, query.patientId) &&
            (isOpen(visit) ||
              unbilledOf(world.books, visit.encounterId).some(({ isCancelled }) => !isCancelled))
        : ({ clinicCode, visitDateTime }: PracticeVisit) =>
            clinicCode === query.clinicCode && visitDateTime.startsWith(readDay(query.onDate));
    return world.visits
      .filter((visit) => sameKey(visit.facilityId, facilityId) && fits(visit))
      .sort((one, other) => one.visitDateTime.localeCompare(other.visitDateTime))
      .map((visit) => visitRow(world, visit, locale));
  });

  // One path tells the charges of a new visit, and of services for one that is there.
  answers.on(getVisitCharges, ['facilityId', 'patientId'], (body, { world }) => {
    if ('serviceDtls' in body) return directCharges(world, body as never);
    const charges = chargesOf(world, body);
    const deposit = sum(freeDeposits(world.books, body.patientId).map(({ amount }) => amount));
    return charges.map(({ serviceCode, price, payable }, index) => ({
      serviceCode,
      totalCharge: amountText(price),
      patientPayable: amountText(payable),
      ...(index ? {} : { unadjustedDeposit: amountText(deposit) }),
    }));
  });

  answers.on(
    createVisit,
    ['facilityId', 'patientId', 'clinicCode', 'practitionerId', 'visitTypeCode', 'settlementAmount'],
    (body, { world, staff }) => {
      const patientId = String(body.patientId);
      const services = chargesOf(world, body);
      const charge = sum(services.map(({ payable }) => payable));
      const given = discountOn(charge, body);
      const fromDeposits = depositFor(world, patientId, charge - given, body.depositAdjAmount);
      const due = charge - given - sum(fromDeposits.map(({ amount }) => amount));
      agree(due, body.settlementAmount, 'settlementAmount');
      const paid = takePayment(world, patientId, due, body);
      const { facilityId, clinicCode, practitionerId, serviceCode, visitTypeCode, billingGroupCode } = body;
      const [visit, charges] = addVisit(
        world,
        {
          facilityId: String(facilityId),
          patientId,
          clinicCode,
          practitionerId,
          serviceCode,
          visitTypeCode,
          billingGroupCode,
          visitDateTime: now(),
          visitStatusCode: WAITING,
        },
        staff,
      );
      const { encounterId } = visit;
      givePlace(world, visit, body);
      const bill = addBill(world, { ...visit, charges, given, fromDeposits });
      return { encounterId, ...settle(world, bill, paid, staff, body.locale) };
    },
  );

  answers.on(
    cancelVisit,
    ['facilityId', 'patientId', 'encounterId', 'cancelReasonCode', 'cancelReason'],
    (body, { world }) => {
      needsReason('cancelVisitReason', body.cancelReasonCode);
      const visit = visitOf(world, body);
      if (visit.visitStatusCode === CANCELLED) throw new Refusal('This visit is cancelled already.');
      const { bills, charges } = world.books;
      const own = bills.filter((bill) => bill.encounterId === visit.encounterId && !bill.isCancelled);
      if (own.some((bill) => bill.charges.some(({ moduleId }) => moduleId !== 'VISIT')))
        throw new Refusal('More than the visit itself is billed. Cancel those bills first.');
      const cancelled = cancelBills(world, own);
      for (const charge of charges) if (charge.encounterId === visit.encounterId) cancelCharge(world, charge);
      visit.visitStatusCode = CANCELLED;
      giveBack(world, visit.encounterId);
      return cancelled;
    },
  );

  answers.on(checkOutVisit, ['facilityId', 'patientId', 'encounterId'], (body, { world }) => {
    const visit = visitOf(world, body);
    if (visit.visitStatusCode === CANCELLED) throw new Refusal('This visit is cancelled.');
    visit.visitStatusCode = CHECKED_OUT;
  });

  answers.on(
    reviseVisit,
    ['facilityId', 'patientId', 'encounterId', 'clinicCode', 'practitionerId', 'reasonCode', 'reason'],
    (body, { world }) => {
      needsReason('REVICEVSTREASON', body.reasonCode);
      const visit = visitOf(world, body);
      if (!isOpen(visit)) throw new Refusal('This visit is over.');
      const place = workplaceOf(world, body);
      const { clinicCode } = place.clinic;
      if (clinicCode !== visit.clinicCode) refuseSecondVisit(world, body);
      const bookingType = takePlaceAlong(world, visit.encounterId, place);
      Object.assign(visit, { clinicCode, practitionerId: body.practitionerId, bookingType });
    },
  );
}

export function visitOf(world: World, { patientId, encounterId }: { patientId: Key; encounterId: Key }) {
  const visit = world.visits.find(
    (known) => sameKey(known.encounterId, encounterId) && sameKey(known.patientId, patientId),
  );
  if (!visit) throw new Refusal('This patient has no such visit.');
  return visit;
}

function refuseSecondVisit(
  { visits }: World,
  { patientId, clinicCode }: { patientId: Key; clinicCode: string },
): void {
  const isSecond = visits.some(
    (visit) => sameKey(visit.patientId, patientId) && visit.clinicCode === clinicCode && isOpen(visit),
  );
  if (isSecond) throw new Refusal('The patient has an open visit in this clinic already.');
}

const PAYERS = { C: 'C', O: 'X', R: 'R' } as const;

/** What a visit would cost the patient, or why there can be none. */
function chargesOf(world: World, body: VisitFields) {
  const { billingType, billingGroupCode, visitTypeCode, serviceCode, financialDetails } = body;
  const { clinic } = workplaceOf(world, body);
  patientOf(world, body.patientId);
  if (!VISIT_TYPES[visitTypeCode]) throw new Failure(`There is no visit type ${visitTypeCode}.`, 400);
  if (serviceCode && !clinic.services.includes(serviceCode))
    throw new Failure(`This clinic has no service ${serviceCode}.`, 400);
  if (billingGroup(billingGroupCode).payer !== PAYERS[billingType])
    throw new Refusal('The billing group does not go with the way of billing.');
  if (billingType === 'O' && !financialDetails?.length) throw new Refusal('An insured visit needs a policy.');
  refuseSecondVisit(world, body);
  if (body.appointmentNo) {
    const { patient, date } = standing(world, body.appointmentNo);
    if (!sameKey(patient.patientId, body.patientId) || date !== today())
      throw new Refusal('This patient has no such appointment today.');
  }
  return pricesOf(body);
}

const VISIT_KIND = { code: 'VISIT', name: { en: 'Visit', ar: 'الزيارة' } };

/** Notes a visit and what it costs; bills come from elsewhere. */
export function addVisit(
  world: World,
  fields: Omit<PracticeVisit, 'encounterId'>,
  staff: Pick<Staff, 'resourceId' | 'name'>,
): [PracticeVisit, Charge[]] {
  const visit = { ...fields, encounterId: String(500_001 + world.visits.length) };
  world.visits.push(visit);
  const { facilityId, patientId, encounterId, visitDateTime: date } = visit;
  const of = { facilityId, patientId, encounterId, date, moduleId: 'VISIT', kind: VISIT_KIND } as const;
  return [
    visit,
    addCharges(
      world,
      staff,
      pricesOf(visit).map((price) => ({ ...price, ...of })),
    ),
  ];
}

/** Gives a visit the appointment or the slot that it is by. */
export function givePlace(world: World, visit: PracticeVisit, place: VisitPlace): void {
  Object.assign(visit, takeForVisit(world, visit.encounterId, place));
  const isOwn = ({ appointmentNo }: { appointmentNo?: string }) => appointmentNo === visit.appointmentNo;
  if (visit.appointmentNo) visit.addedDate = world.appointments.find(isOwn)!.addedDate;
}

/** What the parts of a visit cost. */
const pricesOf = ({
  visitTypeCode,
  serviceCode,
  billingGroupCode,
}: Pick<PracticeVisit, 'visitTypeCode' | 'serviceCode' | 'billingGroupCode'>) =>
  visitPrices(visitTypeCode, serviceCode).map(({ code, name, price }) => ({
    serviceCode: code,
    name,
    price,
    payable: payableBy(billingGroupCode, price),
  }));

/** A visit as the lists show it. */
function visitRow(world: World, visit: PracticeVisit, locale?: string): Visit {
  const { facilityId, patientId, encounterId, clinicCode, practitionerId, visitDateTime } = visit;
  const patient = patientOf(world, patientId);
  const { clinic, practitioner } = workplaceOf(world, visit);
  const unbilled = unbilledOf(world.books, encounterId).filter(({ isCancelled }) => !isCancelled);
  return {
    facilityId,
    patientId,
    patientName: nameOf(patient, locale),
    age: ageOf(patient.dob),
    sex: patient.gender,
    dob: patient.dob,
    mobile: patient.mobile,
    encounterId,
    episodeType: 'O',
    clinicCode,
    clinicName: inLanguage(clinic.name, locale),
    specialityCode: clinic.specialityCode,
    attendPractitionerId: practitionerId,
    practitionerName: inLanguage(practitioner.name, locale),
    serviceName: visit.serviceCode && inLanguage(SERVICES[visit.serviceCode]!, locale),
    visitTypeDesc: inLanguage(VISIT_TYPES[visit.visitTypeCode]!, locale),
    visitDate: visitDateTime.slice(0, 10),
    visitDateTime,
    visitStatusCode: visit.visitStatusCode,
    visitStatusDesc: inLanguage(STATUSES[visit.visitStatusCode]!, locale),
    billingGroup: inLanguage(billingGroup(visit.billingGroupCode).name, locale),
    unbilledAmount: unbilled.length ? amountText(sum(unbilled.map(leftOf))) : 0,
    appointmentNo: visit.appointmentNo,
    appointmentTime: visit.appointmentTime,
    bookingType: visit.bookingType,
  };
}

/** A patient's visits as their timeline shows them, whose states are never translated. */
export function visitHistory(world: World, patientId: Key, locale?: string): TimelineVisit[] {
  return world.visits
    .filter((visit) => sameKey(visit.patientId, patientId))
    .map((visit) => {
      const row = visitRow(world, visit, locale);
      return {
        ...row,
        visitDateTime: visit.visitDateTime,
        specialityName: inLanguage(SPECIALITIES[row.specialityCode!]!, locale),
        facilityName: facilityName(world, visit.facilityId, locale),
        visitStatusDesc: STATUSES[visit.visitStatusCode]!.en.toUpperCase(),
        addedDate: visit.addedDate,
      };
    });
}
