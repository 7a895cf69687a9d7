import { urgencyOf } from './due';
import { progressOf } from './progress';

const NOW = new Date('2027-01-04T11:00:00').valueOf();

it.each([
  ['completed', { isComplete: true, currentStatus: 'COMP', dueByDttm: '2027-01-04T09:00:00' }],
  ['completed', { currentStatus: 'CANC', statusOnCompletion: 'CANC' }],
  ['not-started', { dueByDttm: '2027-01-04T09:00:00' }],
  ['pending', { currentStatus: 'PEND', dueByDttm: '2027-01-04T11:00:00' }],
  ['pending', { currentStatus: 'STRT' }],
  ['overdue', { currentStatus: 'STRT', dueByDttm: '2027-01-04T10:59:59' }],
])('is %s: %o', (progress, item) => {
  expect(progressOf(item, NOW)).toBe(progress);
});

it.each([
  [undefined, undefined],
  ['2027-01-04T10:59:59', 'overdue'],
  ['2027-01-04T11:30:00', 'soon'],
  ['2027-01-04T12:00:00', 'later'],
])('what is due at %s is %s', (dueBy, urgency) => {
  expect(urgencyOf(dueBy, NOW)).toBe(urgency);
});
