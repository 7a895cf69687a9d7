import { detailRows, personOf } from './detail-rows';

it('names a patient by all their names, and shows only what is known of them', () => {
  const record = {
    firstName: 'Layla',
    thirdName: 'Omar',
    lastName: 'Haddad',
    gender: 'F',
    addrLine3: 'Doha',
  };
  expect(personOf('7', record)).toMatchObject({ patientName: 'Layla Omar Haddad', age: undefined });
  expect(detailRows(record, (key) => key).map(({ value }) => value)).toEqual([
    'Layla',
    'Haddad',
    'Female_patDet',
    'Doha',
  ]);
});
