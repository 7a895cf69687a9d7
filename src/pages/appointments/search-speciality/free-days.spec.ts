import { datesOf, hospitalsOf, withFreeSlots } from './free-days';

const row = (date: string, practitionerId: string, facilityId: string | number, slots = '09:00-09:20') => ({
  date,
  practitionerId,
  practitionerName: practitionerId,
  facilityId,
  facilityName: `Hospital ${facilityId}`,
  slots,
});

const rows = [
  row('2027-01-03', 'D1', '10'),
  row('2027-01-02', 'D2', 20),
  row('2027-01-02', 'D3', '20'),
  row('2027-01-05', 'D2', 20),
];

it('leaves out full days, and today when all of it has begun', () => {
  const now = new Date(2027, 0, 2, 9, 10);
  expect(withFreeSlots([...rows, row('2027-01-04', 'D1', '10', '')], now)).toEqual([rows[0], rows[3]]);
});

it('has each day and each hospital once, the earliest first', () => {
  expect(datesOf(rows)).toEqual(['2027-01-02', '2027-01-03', '2027-01-05']);
  expect(hospitalsOf(rows)).toEqual([
    { facilityId: 20, longName: 'Hospital 20', date: '2027-01-02' },
    { facilityId: '10', longName: 'Hospital 10', date: '2027-01-03' },
  ]);
});
