import { stillKnown, withRecent, type RecentChoice } from './recent-clinics';

const facility = (fId: string) => ({ fId, name: `Hospital ${fId}` });
const choice = (fId: string, clinicCode: string): RecentChoice => ({
  facility: facility(fId),
  clinic: { clinicCode, clinicName: clinicCode, specialityCode: 'GENM' },
});
const codes = (list: RecentChoice[]) => list.map(({ clinic }) => clinic!.clinicCode).join('');

it.each([
  ['ABC', 'C', 'CAB'],
  ['ABCDE', 'F', 'FABCD'],
  ['', 'A', 'A'],
])('a recent list %s takes in %s at its front: %s', (before, code, after) => {
  const list = [...before].map((letter) => choice('10', letter));
  expect(codes(withRecent(list, choice('10', code)))).toBe(after);
});

it('keeps clinics of one code apart that belong to two facilities', () => {
  expect(withRecent([choice('10', 'A')], choice('20', 'A'))).toHaveLength(2);
});

it('forgets facilities that the user has left, and takes the others as they are now', () => {
  const now = { fId: 10, name: 'New name' };
  const stored = [choice('20', 'A'), choice('10', 'B'), null, { facility: facility('10'), clinic: {} }];
  expect(stillKnown(stored, [now])).toEqual([{ ...choice('10', 'B'), facility: now }]);
  expect(stillKnown('broken', [now])).toEqual([]);
});
