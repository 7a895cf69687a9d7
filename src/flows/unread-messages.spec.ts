import { timesFor } from './unread-messages';

it('keeps the times of everybody who uses the phone', () => {
  const first = timesFor('P1', { teams: { 7: '08:00' } });
  expect(first.teams).toEqual({ 7: '08:00' });
  const second = timesFor('P2', first);
  expect(second.teams).toEqual({});
  second.teams['7'] = '09:00';
  expect(timesFor('P1', second)).toEqual({
    personId: 'P1',
    teams: { 7: '08:00' },
    others: { P2: { 7: '09:00' } },
  });
});
