import { foundOf } from './found';

const karim = { patientId: 7001200, patientName: 'Karim Haddad', gender: 'M' };
const layla = { patientId: '7001207', patientName: 'Layla Haddad' };
const appointment = (appointmentNo: string, patientId?: string) => ({
  appointmentNo,
  patientId,
  patientName: 'Rana Nasser',
});

it('gives each patient their own appointments, whatever kind of key the servers send', () => {
  const found = foundOf([karim, layla], [appointment('1', '7001200'), appointment('2', '7001200')]);
  expect(found.map(({ appointments }) => appointments.map(({ appointmentNo }) => appointmentNo))).toEqual([
    ['1', '2'],
    [],
  ]);
  expect(found[0]!.patientInfo).toMatchObject({ ...karim, sex: 'M' });
});

it.each([['7001300'], [undefined]])('lets an appointment name its patient, known as %s', (patientId) => {
  const [{ patientInfo, appointments }, ...others] = foundOf([], [appointment('3', patientId)]) as [
    ReturnType<typeof foundOf>[0],
  ];
  expect(patientInfo).toMatchObject({ patientId, patientName: 'Rana Nasser' });
  expect([appointments.length, others.length]).toEqual([1, 0]);
});
