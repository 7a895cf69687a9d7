import { APPOINTMENT_STEPS, HOME_STEPS, openingOf, takeHandOff } from './hand-off';

const next = { step: 'BAPT' };
const content = { patientId: 7 };

it.each([
  ['SER', 'Search', { next }],
  ['REG', 'Register', { search: content, next }],
  ['VIS', 'VisitRegister', content],
  ['BIL', 'OpBill', content],
  ['ORD', 'RaiseOrder', content],
  ['VISCAN', 'VisitCancel', content],
  ['DEP', 'CreateDeposit', content],
  ['BAPT', 'BookAppointment', content],
])('the step %s opens %s once', (activePage, page, params) => {
  const record = { activePage, searchContent: content, next };
  expect(takeHandOff(record, HOME_STEPS)).toEqual({ page, params });
  expect(record).toEqual({ activePage: null, searchContent: null, next: null });
  expect(takeHandOff(record, HOME_STEPS)).toBeUndefined();
});

it('a step that a page does not open waits for one that does', () => {
  const record = { activePage: 'VISCAN', searchContent: null, next: null };
  expect(takeHandOff(record, APPOINTMENT_STEPS)).toBeUndefined();
  expect(takeHandOff(record, HOME_STEPS)).toEqual({ page: 'VisitCancel', params: {} });
});

it('a function is known by its exact code', () => {
  expect(openingOf('EDITPAT')).toEqual({ page: 'Search', params: { edit: true } });
  expect(openingOf('editpat')).toBeUndefined();
  expect(openingOf('toString')).toBeUndefined();
});
