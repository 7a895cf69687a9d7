import {
  cancelDirectServices,
  cancelPlacedOrder,
  getDirectServices,
  getPlacedOrders,
  placeDirectServices,
  placeOrders,
  type DirectServiceLine,
  type OrderPriority,
} from '../src/core/records/order-calls';
import type { OrderLine } from '../src/core/records/bill';
import { isOpen } from '../src/core/records/visit';
import { sameKey } from '../src/core/server/same-key';
import type { Key, LocalNameList } from '../src/core/state/types';
import { readAmount } from '../src/core/texts/money';
import { Failure, Refusal, type Answers } from './answers';
import { inLanguage, type Name } from './clinics';
import { addCharges, numbered } from './ledger/billing';
import type { Charge } from './ledger/books';
import { DIRECT, orderPrice, payableBy } from './ledger/prices';
import { visitOf, type PracticeVisit } from './visits';
import type { Staff, World } from './world';

/** Orders and services of visits. */
export function orders(answers: Answers): void {
  answers.on(
    placeDirectServices,
    ['facilityId', 'patientId', 'encounterId', 'serviceDtls'],
    (body, { world, staff }) => {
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
    const orders = directives.map(({ directiveCode, concepts }) =>
      concepts.map(({ conceptCode, flagType }) =>
        orderOf(world, facilityId, directiveCode, conceptCode, flagType),
      ),
    );
    // Work that is not for a patient costs nobody anything.
    const visit = encounterId && patientId ? openVisitOf(world, { patientId, encounterId }) : undefined;
    return orders
      .flatMap((lines) => (visit ? placeOrder(world, visit, lines, staff) : numbered(world.books, lines)))
      .map(({ serviceCode, orderId, orderLine }) => ({
        conceptCode: serviceCode,
        orderId,
        orderLineNumber: orderLine,
      }));
  });

  answers.on(getPlacedOrders, ['facilityId', 'patientId', 'encounterId'], (body, { world }) =>
    chargesOf(world, body, 'ORDER').map(
      ({
        orderId,
        orderLine,
        patientId,
        orderedBy,
        date,
        serviceCode,
        name,
        priority,
        bill,
        isCancelled,
      }) => ({
        orderId,
        orderLineNumber: orderLine,
        orderLineNum: orderLine,
        patientId,
        orderedBy: orderedBy.id,
        practitionerName: inLanguage(orderedBy.name, body.locale),
        orderDate: date,
        conceptCode: serviceCode,
        orderDesc: inLanguage(name, body.locale),
        flagType: priority,
        cancelledAllowed: bill || isCancelled ? ('N' as const) : ('Y' as const),
        lineOrderStatusText: isCancelled ? 'Cancelled' : 'Ordered',
      }),
    ),
  );

  answers.on(cancelPlacedOrder, ['patientId', 'orderId', 'orderLine', 'facilityId'], (body, { world }) => {
    cancelCharges(world, body.patientId, [{ ...body, moduleId: 'ORDER' }]);
  });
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
  const directive = world.catalogues
    .find((held) => sameKey(held.facilityId, facilityId))
    ?.list.find((held) => held.directiveCode === directiveCode);
  const concept = directive?.selectedConcepts?.find(({ id }) => id === conceptCode);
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
  for (const charge of charges) charge.isCancelled = true;
}
