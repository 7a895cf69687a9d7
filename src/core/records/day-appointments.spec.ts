import { DayAppointments } from './day-appointments';

const row = (apptTime: string, practitionerId: string | number, practitionerName: string) => ({
  apptId: apptTime,
  apptTime,
  practitionerId,
  practitionerName,
});

it('shows a day by its times, and the part of a practitioner on the days that have one', () => {
  const day = new DayAppointments();
  const times = () => day.shown.map(({ appointmentTime }) => appointmentTime);
  const rows = [row('11:00', 7, 'Huda'), row('08:20', 'D9', 'Omar'), row('09:40', 7, 'Huda')];
  day.take(rows);
  expect(times()).toEqual(['08:20', '09:40', '11:00']);
  const huda = day.practitioners.find(({ name }) => name === 'Huda')!;
  expect(huda.count).toBe(2);

  day.choose(huda);
  day.take(rows.slice(0, 2));
  expect(times()).toEqual(['11:00']);
  day.take(rows.slice(1, 2));
  expect([day.practitioner, times()]).toEqual([undefined, ['08:20']]);
  day.take(rows);
  expect(times()).toEqual(['09:40', '11:00']);
});
