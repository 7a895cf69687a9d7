import {
  cancelDirectServices,
  cancelPlacedOrder,
  checkDuplicateOrders,
  checkEventForEncounter,
  getDirectServices,
  getPlacedOrders,
  getServiceAmount,
  placeDirectServices,
  placeOrders,
  printPlacedOrder,
  type DirectServiceLine,
  type OrderPriority,
} from '../src/core/records/order-calls';
import type { OrderLine } from '../src/core/records/bill';
import type { ServiceCharge } from '../src/core/records/visit-calls';
import { isOpen } from '../src/core/records/visit';
import { sameKey } from '../src/core/server/same-key';
import type { Key, LocalNameList } from '../src/core/state/types';
import { amountText, readAmount } from '../src/core/texts/money';
import { Failure, Refusal, type Answers } from './answers';
import { conceptsOf, directiveWith } from './catalogue';
import { inLanguage, type Name } from './clinics';
import { checkForm, keepForm } from './forms';
import { addCharges, numbered } from './ledger/billing';
import type { Charge } from './ledger/books';
import { DIRECT, orderPrice, payableBy } from './ledger/prices';
import { addOrderWork, dropOrderWork } from './tasks';
import { visitOf, type PracticeVisit } from './visits';
import type { Staff, World } from './world';

export function orders(answers: Answers): void {
  answers.on(
    placeDirectServices,
    ['facilityId', 'patientId', 'encounterId', 'serviceDtls'],
    (body, { world, staff }) => {
      if (body.serviceDtls.some(({ chargeAmount }) => chargeAmount === undefined))
        throw new Failure('A service lacks its chargeAmount.', 400);
      placeDirect(world, openVisitOf(world, body), body.serviceDtls, staff);
    },
  );

  answers.on(getDirectServices, ['facilityId', 'patientId', 'encounterId'], (body, { world }) =>
    chargesOf(world, body, 'DIRECT')
      .filter(({ bill, isCancelled }) => !bill && !isCancelled)
      .map(({ moduleId, orderId, orderLine, date, name }) => ({
        moduleId,
        orderId,
        orderLineNumber: orderLine,
        chargeDate: date,
        desc: inLanguage(name, body.locale),
      })),
  );

  answers.on(cancelDirectServices, ['facilityId', 'patientId', 'serviceDtls'], (body, { world }) => {
    const lines = body.serviceDtls.map((line) => ({ ...line, orderLine: line.orderLineNumber }));
    cancelCharges(world, body.patientId, lines);
  });

  answers.on(placeOrders, ['facilityId', 'directives'], (body, { world, staff }) => {
    const { facilityId, patientId, encounterId, directives } = body;
    if (!directives.some(({ concepts }) => concepts.length)) throw new Refusal('Nothing was chosen.');
    // Work that is not for a patient costs nobody anything.
    const visit = encounterId && patientId ? openVisitOf(world, { patientId, encounterId }) : undefined;
    const orders = directives
      .filter(({ concepts }) => concepts.length)
      .map(({ directiveCode, concepts }) => {
        const { directive } = conceptsOf(world, facilityId, directiveCode);
        if (!visit && directive?.directiveControls?.nonPatientSpecific !== 'Y')
          throw new Refusal(`${directiveCode} is ordered for a patient.`);
        const lines = concepts.map(({ conceptCode, flagType, noteContent }) => ({
          ...orderOf(world, facilityId, directiveCode, conceptCode, flagType),
          noteContent,
        }));
        for (const { noteContent } of lines) if (noteContent) checkForm(world, noteContent);
        if (visit) refuseAgain(world, visit, directiveCode, lines);
        return { directive: directive!, lines };
      });
    return orders.flatMap(({ directive, lines }) => {
      const { directiveCode, directiveControls } = directive;
      const placed = visit ? placeOrder(world, visit, lines, staff) : numbered(world.books, lines);
      const order = {
        orderId: placed[0]!.orderId,
        facilityId: String(facilityId),
        patientId: visit?.patientId,
        visit,
        directiveCode,
        isPrescription: directiveControls?.['isPrescription'] === 'Y',
        kind: lines[0]!.kind.name,
        events: lines.map(({ serviceCode, name, priority, noteContent }, index) => ({
          conceptCode: serviceCode,
          name,
          noteContent,
          isUrgent: priority !== 'R',
          order: placed[index],
        })),
      };
      addOrderWork(world, order, staff);
      for (const { serviceCode, noteContent } of lines)
        if (visit && noteContent) keepForm(world, visit.patientId, serviceCode, noteContent);
      return placed.map(({ serviceCode, orderId, orderLine }) => ({
        conceptCode: serviceCode,
        orderId,
        orderLineNumber: orderLine,
      }));
    });
  });

  answers.on(
    getServiceAmount,
    ['facilityId', 'patientId', 'encounterId', 'patientClass', 'catalogCodes'],
    (body, { world }) => {
      const visit = openVisitOf(world, body);
      return body.catalogCodes.map((orderCatalog, index) => {
        const price = orderPrice(directiveWith(world, body.facilityId, orderCatalog));
        const netAmount = payableBy(visit.billingGroupCode, price) / 100;
        return { orderCatalog, netAmount, ...(index ? {} : { blngGroupId: visit.billingGroupCode }) };
      });
    },
  );

  answers.whole(
    checkDuplicateOrders,
    ['patientId', 'visitId', 'directiveCode', 'concepts'],
    (body, { world }) => {
      const { directiveCode, dateTime, locale } = body;
      const visit = openVisitOf(world, { ...body, encounterId: body.visitId });
      const { directive } = conceptsOf(world, visit.facilityId, directiveCode);
      if (!dateTime !== (directive?.directiveControls?.['isPrescription'] === 'Y'))
        throw new Failure('Prescriptions alone have no dateTime.', 400);
      // A prescription is compared by its start.
      const codes = body.concepts
        .filter((concept) => typeof concept === 'string' || concept.dateTime)
        .map((concept) => (typeof concept === 'string' ? concept : concept.conceptCode));
      const earlier = earlierOrders(world, visit, directiveCode, codes);
      return {
        status: 'SUCCESS',
        stopDuplicateOrders: ONCE_A_VISIT.includes(directiveCode) && earlier.length > 0,
        data: earlier.map(({ serviceCode, name, date, orderedBy }) => ({
          catalogCode: serviceCode,
          startDateTime: date,
          catalogDesc: inLanguage(name, locale),
          orderedAt: date,
          orderedByName: inLanguage(orderedBy.name, locale),
          lineOrderStatusText: inLanguage(ORDERED, locale),
        })),
      };
    },
  );

  answers.on(
    checkEventForEncounter,
    ['directiveCode', 'conceptCode', 'encounterId', 'patientId'],
    (body, { world }) => ({
      count: chargesOf(world, { patientId: body.patientId!, encounterId: body.encounterId! }, 'ORDER').filter(
        ({ serviceCode, isCancelled }) => serviceCode === body.conceptCode && !isCancelled,
      ).length,
    }),
  );

  answers.on(printPlacedOrder, ['patientId', 'orderId', 'orderLine'], (body, { world }) => {
    if (!findCharge(world, body.patientId, { ...body, moduleId: 'ORDER' }))
      throw new Refusal('The patient has no such order.');
  });

  answers.on(getPlacedOrders, ['facilityId', 'patientId', 'encounterId'], (body, { world }) =>
    chargesOf(world, body, 'ORDER').map(
      (
        { orderId, orderLine, patientId, orderedBy, date, serviceCode, name, priority, bill, isCancelled },
        index,
      ) => ({
        orderId,
        ...(index % 2 ? { orderLineNumber: orderLine } : { orderLineNum: orderLine }),
        patientId,
        orderedBy: orderedBy.id,
        practitionerName: inLanguage(orderedBy.name, body.locale),
        orderDate: date,
        conceptCode: serviceCode,
        orderDesc: inLanguage(name, body.locale),
        flagType: priority,
        cancelledAllowed: bill || isCancelled ? ('N' as const) : ('Y' as const),
        lineOrderStatusText: isCancelled ? 'Cancelled' : inLanguage(ORDERED, body.locale),
      }),
    ),
  );

  answers.on(cancelPlacedOrder, ['patientId', 'orderId', 'orderLine', 'facilityId'], (body, { world }) => {
    cancelCharges(world, body.patientId, [{ ...body, moduleId: 'ORDER' }]);
  });
}

const ORDERED = { en: 'Ordered', ar: 'مطلوب' };

/** Of these orders, the same is not placed twice in a visit; others only tell of earlier ones. */
const ONCE_A_VISIT = ['LAB', 'VAC'];

function earlierOrders(
  { books }: World,
  visit: PracticeVisit,
  directiveCode: string,
  codes: string[],
): Charge[] {
  return books.charges.filter(
    ({ moduleId, patientId, encounterId, serviceCode, isCancelled }) =>
      moduleId === 'ORDER' &&
      !isCancelled &&
      patientId === visit.patientId &&
      codes.includes(serviceCode) &&
      (!ONCE_A_VISIT.includes(directiveCode) || encounterId === visit.encounterId),
  );
}

function refuseAgain(
  world: World,
  visit: PracticeVisit,
  directiveCode: string,
  lines: { serviceCode: string }[],
): void {
  const codes = lines.map(({ serviceCode }) => serviceCode);
  const isTwice = new Set(codes).size < codes.length;
  const isAgain =
    ONCE_A_VISIT.includes(directiveCode) && earlierOrders(world, visit, directiveCode, codes).length;
  if (isTwice || isAgain) throw new Refusal('This has already been ordered in this visit.');
}

/** The services of a visit that came in one way, the latest first. */
const chargesOf = (
  { books }: World,
  { patientId, encounterId }: { patientId: Key; encounterId: Key },
  moduleId: Charge['moduleId'],
) =>
  books.charges
    .filter((charge) => charge.moduleId === moduleId && sameKey(charge.encounterId, encounterId))
    .filter((charge) => sameKey(charge.patientId, patientId))
    .reverse();

function openVisitOf(world: World, keys: { patientId: Key; encounterId: Key }): PracticeVisit {
  const visit = visitOf(world, keys);
  if (!isOpen(visit)) throw new Refusal('This visit is over.');
  return visit;
}

/** What a visit gives to the services that are placed for it. */
const partsOf = ({ facilityId, patientId, encounterId }: PracticeVisit) => ({
  facilityId,
  patientId,
  encounterId,
});

const DIRECT_KIND = { code: 'DIRECT', name: { en: 'Direct services', ar: 'الخدمات المباشرة' } };

/** What direct services would cost in a visit. */
export function directCharges(
  world: World,
  { serviceDtls, ...keys }: { patientId: Key; encounterId: Key; serviceDtls: DirectServiceLine[] },
): ServiceCharge[] {
  const { billingGroupCode } = openVisitOf(world, keys);
  return serviceDtls.map((line) => {
    const { serviceCode, price, payable } = priceDirect(billingGroupCode, line);
    return { serviceCode, totalCharge: amountText(price), patientPayable: amountText(payable) };
  });
}

function priceDirect(groupCode: string, line: DirectServiceLine) {
  const { serviceCode, servicePanelInd, serviceQty, chargeAmount } = line;
  const isService = servicePanelInd === 'S';
  const service = DIRECT.find(({ code, kind }) => code === serviceCode && (kind === 'SER') === isService);
  if (!service) throw new Failure(`There is no direct service ${serviceCode}.`, 400);
  const quantity = Number(serviceQty);
  if (!(quantity > 0) || quantity % 1) throw new Refusal('The quantity must be a whole number.');
  // An amount that staff type is what the patient pays.
  const typed = (readAmount(chargeAmount) ?? 0) * quantity;
  const price = service.rateOrCharge === 'C' ? typed : service.price * quantity;
  const payable = service.rateOrCharge === 'C' ? typed : payableBy(groupCode, price);
  return { serviceCode, name: service.name, price, payable };
}

export function placeDirect(
  world: World,
  visit: PracticeVisit,
  lines: DirectServiceLine[],
  staff: Pick<Staff, 'resourceId' | 'name'>,
): Charge[] {
  const services = lines.map((line) => priceDirect(visit.billingGroupCode, line));
  if (!services.length) throw new Refusal('No service was chosen.');
  if (services.some(({ price }) => !price)) throw new Refusal('Type the amount of each service.');
  return addCharges(
    world,
    staff,
    services.map((service) => ({
      ...service,
      ...partsOf(visit),
      moduleId: 'DIRECT',
      kind: DIRECT_KIND,
    })),
  );
}

const nameOf = (name: string, local: LocalNameList | undefined): Name => ({
  en: name,
  ar: local?.find(({ locale }) => locale === 'ar')?.name ?? name,
});

/** Something out of a facility's catalogue, as it is ordered. */
export function orderOf(
  world: World,
  facilityId: Key,
  directiveCode: string,
  conceptCode: string,
  priority: OrderPriority = 'R',
) {
  const { directive, concepts } = conceptsOf(world, facilityId, directiveCode);
  const concept = concepts.find(({ id }) => id === conceptCode);
  if (!directive || !concept) throw new Failure(`There is no ${directiveCode} ${conceptCode}.`, 400);
  return {
    kind: { code: directiveCode, name: nameOf(directive.directiveName, directive.localDirectiveName) },
    serviceCode: conceptCode,
    name: nameOf(concept.label ?? conceptCode, concept.localLabel),
    priority,
  };
}

export function placeOrder(
  world: World,
  visit: PracticeVisit,
  lines: ReturnType<typeof orderOf>[],
  staff: Pick<Staff, 'resourceId' | 'name'>,
): Charge[] {
  return addCharges(
    world,
    staff,
    lines.map((line) => {
      const price = orderPrice(line.kind.code);
      return {
        ...line,
        ...partsOf(visit),
        moduleId: 'ORDER',
        price,
        payable: payableBy(visit.billingGroupCode, price),
      };
    }),
  );
}

export const findCharge = ({ books }: World, patientId: Key, line: OrderLine): Charge | undefined =>
  books.charges.find(
    (charge) =>
      sameKey(charge.orderId, line.orderId) &&
      sameKey(charge.orderLine, line.orderLine) &&
      charge.moduleId === line.moduleId &&
      sameKey(charge.patientId, patientId),
  );

/** Cancels a service, and the work that it would have been. */
export function cancelCharge(world: World, charge: Charge): void {
  charge.isCancelled = true;
  if (charge.moduleId === 'ORDER') dropOrderWork(world, charge);
}

/** Cancels services that nobody has billed, all or none. */
export function cancelCharges(world: World, patientId: Key, lines: OrderLine[]): void {
  if (!lines.length) throw new Refusal('No service was chosen.');
  const charges = lines.map((line) => {
    const charge = findCharge(world, patientId, line);
    if (!charge) throw new Refusal('The patient has no such service.');
    if (charge.isCancelled) throw new Refusal('This service is cancelled already.');
    if (charge.bill) throw new Refusal('This service is billed. Cancel its bill first.');
    if (charge.moduleId === 'VISIT') throw new Refusal('A visit is cancelled as a whole.');
    return charge;
  });
  for (const charge of charges) cancelCharge(world, charge);
}
