import { cancellable, periodOf, tenDaysAgo } from './period';

it('searches the last ten days, or any others in whichever order they were chosen', () => {
  const now = new Date(2027, 0, 5, 23, 59);
  const period = { fromDate: '2026/12/26', toDate: '2027/01/05' };
  expect(periodOf(tenDaysAgo(now), '2027-01-05')).toEqual(period);
  expect(periodOf('2027-01-05', '2026-12-26')).toEqual(period);
});

it.each([
  ['the bills of visits', 'ORO', 'OO'],
  ['a registration when there is nothing else', 'RR', 'R'],
  ['nothing', '', ''],
])('offers %s', (_, found, offered) => {
  const bills = [...found].map((episodeType, at) => ({ billNo: `OP/${at}`, episodeType }));
  expect(cancellable(bills).map(({ episodeType }) => episodeType)).toEqual([...offered]);
});
