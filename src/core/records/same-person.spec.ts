import { mayBeSame } from './same-person';

const rana = { patientName: 'Rana Nasser', sex: 'F', dob: '2024-03-02' };

it.each([
  ['with all of their names', { patientName: 'RANA Said  Nasser' }, true],
  ['born within a year of what an age counts back to', { dob: '2023-05-01' }, true],
  ['whose birth date is unknown', { dob: undefined }, true],
  ['of another name', { patientName: 'Hind Nasser' }, false],
  ['of the other sex', { sex: 'M' }, false],
  ['of another age', { dob: '1990-03-02' }, false],
])('takes a patient %s for the one who was booked: %j %s', (_, patient, isSame) =>
  expect(mayBeSame(rana, { ...rana, ...patient })).toBe(isSame),
);
