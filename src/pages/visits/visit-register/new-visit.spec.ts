import { orderFor } from './order-for';
import { NewVisit, fieldsOf, openStep } from './new-visit';

const karim = { patientId: '7001200', patientName: 'Karim Haddad' };
const clinic = { clinicCode: 'CARD1', clinicName: 'Cardiology', specialityCode: 'CARD' };
const drAziz = { practitionerId: 'D1', practitionerName: 'Dr Aziz' };
const place = { ...clinic, ...drAziz, visitTypeCode: 'NEW', visitTypeDesc: 'New' };

function visitFor(row?: object): NewVisit {
  const visit = new NewVisit(karim, '10');
  visit.payer.takeCashGroups([{ billingGroupCode: 'CASH', billingGroupName: 'Cash' }]);
  if (row) visit.takeAppointment(row);
  return visit;
}

it.each([
  ['an appointment', { appointmentNo: 71 }, { appointmentNo: 71 }],
  ['a free slot', { slot: { time: '10:20' } }, { time: '10:20', bookingType: 'NBOOK' }],
  [
    'a slot that somebody has',
    { slot: { apptTime: '10:40', appointmentNo: 72, forcedAppoinment: 'Y' } },
    { time: '10:40', bookingType: 'FBOOK' },
  ],
  ['a full day', { slot: { overBooked: 'Y' } }, { bookingType: 'OBOOK' }],
])('takes the place in the diary of %s', (_, row, expected) => {
  const { appointmentNo, time, bookingType } = fieldsOf(visitFor({ ...place, ...row }));
  expect({ appointmentNo, time, bookingType }).toEqual({
    appointmentNo: undefined,
    time: undefined,
    bookingType: undefined,
    ...expected,
  });
});

it('names the practitioner of the appointment once the visit is with another', () => {
  const visit = visitFor({ ...place, appointmentNo: 71, apptPracChangeAllowClinic: true });
  expect([visit.mayChangePractitioner, visit.firstPractitioner]).toEqual([true, undefined]);
  visit.takeOne('practitioner', { practitionerId: 'D2', practitionerName: 'Dr Touma' });
  expect(visit.firstPractitioner).toBe('Dr Aziz');
});

it('forgets what belonged to another clinic, and changes nothing without one', () => {
  const visit = visitFor();
  visit.takeClinic({ clinic, practitioner: drAziz, close: true });
  visit.takeClinic({ close: true });
  expect(visit).toMatchObject({ clinic, practitioner: drAziz });
  visit.takeClinic({ clinic: { ...clinic, clinicCode: 'GENM1' }, close: true });
  expect(visit.practitioner).toBeUndefined();
});

it('shows of a visit that was sent from an earlier page only what belongs to it', () => {
  const visit = visitFor({ ...place, serviceCode: 'DRESS', serviceName: 'Wound dressing' });
  const sent = { ...fieldsOf(visit), practitionerId: 'D2', serviceCode: 'CONS' };
  visit.take({ encounterId: 5, payment: { ...sent, depositAdjAmount: '0.00' }, unused: 0 }, sent);
  const { practitioner, service, type, payer } = visit;
  expect([practitioner, service, type?.visitTypeCode, payer.group?.billingGroupCode]).toEqual([
    undefined,
    undefined,
    'NEW',
    'CASH',
  ]);
});

it('opens one step after another', () => {
  expect(openStep(undefined)).toBe('patient');
  const visit = visitFor(place);
  expect(openStep(visit)).toBe('details');
  visit.quote = { fields: fieldsOf(visit), charge: 0, freeDeposit: 0, usesDeposit: false };
  visit.isBilling = true;
  expect(openStep(visit)).toBe('billing');
  Object.assign(visit, { created: {} });
  expect(openStep(visit)).toBe('result');
});

it.each([
  ['800123', 800123],
  ['12-345', '12-345'],
  ['0012', '0012'],
])('orders for a new visit name it as it is: %s', (encounterId, named) => {
  const visit = Object.assign(visitFor(place), { created: { encounterId } });
  expect(orderFor(visit).encounter.encounterId).toBe(named);
});
