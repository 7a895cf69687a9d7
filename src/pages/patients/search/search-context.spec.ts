import { queryFrom } from './search-context';

describe('the search for the patient of an appointment', () => {
  it.each([
    ['Layla Haddad', 'Layla', 'Haddad'],
    ['Omar  Said Al-Kuwari', 'Omar Said', 'Al-Kuwari'],
    ['Layla', 'Layla', undefined],
  ])('looks for %s as first name %s and family name %s', (patientName, firstName, familyName) => {
    expect(queryFrom({ patientName })).toMatchObject({ firstName, familyName });
  });

  it('takes over the birth date, and no gender when none is known', () => {
    expect(queryFrom({ dob: '25/03/1990' })).toMatchObject({ dob: '1990-03-25', gender: null });
    expect(queryFrom({ dob: null, gender: 'F' })).toMatchObject({ dob: undefined, gender: 'F' });
  });
});
