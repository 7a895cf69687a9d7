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

it('gives nobody an appointment that was booked for their child', () => {
  const mother = { ...layla, patientName: 'Layla Ahmed Haddad', sex: 'F', dob: '1989-11-05' };
  const booked = (appointmentNo: string, patientName: string, patientDob: string) => ({
    appointmentNo,
    patientName,
    patientDob,
    patientGender: 'F',
  });
  const found = foundOf(
    [mother],
    [
      booked('1', 'Dana Haddad', '2024/01/02'),
      booked('2', 'Layla Haddad', '1990/01/02'),
      booked('3', 'Dana Haddad', '2024/01/02'),
    ],
  );
  expect(
    found.map(({ patientInfo, appointments }) => [
      patientInfo.patientName,
      ...appointments.map((row) => row.appointmentNo),
    ]),
  ).toEqual([
    ['Layla Ahmed Haddad', '2'],
    ['Dana Haddad', '1', '3'],
  ]);
});

it('leaves open whose an appointment is that may be for two', () => {
  const family = [
    { ...karim, patientName: 'Karim Haddad' },
    { ...karim, patientId: '7001209', patientName: 'Karim Ali Haddad' },
  ];
  const found = foundOf(family, [{ appointmentNo: '1', patientName: 'Karim Haddad' }]);
  expect(found.map(({ appointments }) => appointments.length)).toEqual([0, 0, 1]);
});

it.each([['7001300'], [undefined]])('lets an appointment name its patient, known as %s', (patientId) => {
  const [{ patientInfo, appointments }, ...others] = foundOf([], [appointment('3', patientId)]) as [
    ReturnType<typeof foundOf>[0],
  ];
  expect(patientInfo).toMatchObject({ patientId, patientName: 'Rana Nasser' });
  expect([appointments.length, others.length]).toEqual([1, 0]);
});
