import { nameError, newPatient, personOf } from './new-patient';

it.each([
  ['Al-Kuwari', true],
  ["O'Neill", true],
  ['José', true],
  ['عبد الرحمن', true],
  ['مُحَمَّد', true],
  ['Layla 2', false],
  ['-', false],
  ['李', false],
])('takes %s for a name: %s', (name, isName) => expect(!nameError(name)).toBe(isName));

it('makes a person of what was typed', () => {
  const typed = {
    ...newPatient(),
    firstName: ' Hind ',
    gender: 'F',
    mobile: '05501',
    age: '5',
    calendar: 'M' as const,
  };
  expect(personOf(typed, new Date(2027, 0, 31))).toEqual({
    patientName: 'Hind',
    sex: 'F',
    dob: '2026-08-31',
    approxAge: 'Y',
    age: '5M',
    mobile: '05501',
  });
  expect(personOf({ ...typed, dobType: 'D', dob: '1994-03-18' }, new Date(2027, 0, 31)).age).toBe('32Y');
});
