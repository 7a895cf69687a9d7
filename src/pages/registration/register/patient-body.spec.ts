import type { PatientInfo } from '../../../core/records/patient';
import type { NameLanguage } from './names';
import { changedRecord, newRecord } from './patient-body';
import { newSignup, signupFrom, signupFromRecord } from './signup';

const options = { idsAsList: false, now: new Date(2027, 0, 15, 9, 0) };
const languages: NameLanguage[] = [
  { locale: 'en', nameControls: [{ code: 'fName', desc: '' }] },
  { locale: 'ar', nameControls: [{ code: 'fNameR', desc: '' }] },
];

describe('a new record', () => {
  const signup = {
    ...newSignup(),
    names: { fName: 'Zoe', lName: 'Sy' },
    dob: '1990-04-05',
    addr1: 'Building 1',
    addr3: 'Flat 2',
    pincode: { code: 'PIN1', desc: '122101' },
    city: { code: 'DOH', desc: 'Doha' },
    nationality: { code: 'IN', desc: 'India' },
    alter: { code: 'NATID', desc: '29063410450' },
  };

  it('of a citizen has the id of the pincode where the town is known', () => {
    expect(newRecord(signup, options)).toMatchObject({ pinCodeId: '122101', city: 'DOH', dob: '1990-04-05' });
    const town = { code: 'T1', desc: 'Al Sadd' };
    const record = newRecord({ ...signup, town }, options);
    expect(record).toMatchObject({ pinCodeId: 'PIN1', town: 'T1', altIdType: 'NATID', altId: '29063410450' });
    expect([record.nationality, record.address3]).toEqual([undefined, undefined]);
  });

  it('of others has four lines and the country; an age becomes a date, an identifier an entry of a list', () => {
    const guest = { ...signup, citizen: 'N' as const, dobType: 'A' as const, age: '42' };
    const record = newRecord(guest, { ...options, idsAsList: true });
    expect(record).toMatchObject({
      address3: 'Flat 2',
      nationality: 'IN',
      approxAge: 'Y',
      dob: '1985-01-15',
      altIds: [{ altIdType: 'NATID', altId: '29063410450' }],
    });
    expect([record.city, record.pinCodeId, record.altId]).toEqual([undefined, undefined, undefined]);
  });
});

describe('a changed record', () => {
  const record: PatientInfo = {
    patientId: '7001207',
    firstName: 'Layla',
    familyName: 'Haddad',
    gender: 'F',
    dob: '1989-11-05',
    approxAge: 'Y',
    mobile: '55012345',
    email: 'layla@care.org',
    altIdType: 'NATID',
    altId: '28963410463',
    city: 'DOH',
  };
  const change = (changes: object, of = record) => {
    const before = signupFromRecord(of, languages);
    return changedRecord({ ...before, ...changes }, before, of, options);
  };

  it('keeps what was not touched, and adds no blanks', () => {
    const held = { ...record, patientId: undefined, approxAge: undefined };
    expect(change({})).toEqual(held);
    expect(change({ mobileNo: '66001122' })).toEqual({ ...held, mobile: '66001122' });
  });

  it('takes out what was taken out', () => {
    expect(change({ email: '', alter: { code: 'NATID', desc: '' } })).toMatchObject({
      email: '',
      altIdType: '',
      altId: '',
    });
    expect(change({ dob: '1989-11-06' }).approxAge).toBe('');
    const guest = { ...record, city: undefined, nationality: 'IN' };
    expect(change({ citizen: 'Y' }, guest).nationality).toBe('');
  });

  it('keeps the identifiers that the form does not show', () => {
    const altIds = ['NATID', 'PP'].map((altIdType) => ({ altIdType, altId: `${altIdType}1` }));
    const held = { ...record, altIds };
    const before = signupFromRecord(held, languages);
    const signup = { ...before, alter: { code: 'NATID', desc: 'NATID2' } };
    const { altIds: changed } = changedRecord(signup, before, held, { ...options, idsAsList: true });
    expect(changed).toEqual([{ altIdType: 'NATID', altId: 'NATID2' }, altIds[1]]);
  });

  it('keeps an Arabic name Arabic', () => {
    const arabic = { ...record, firstName: 'ليلى', familyName: 'حداد' };
    expect(change({}, arabic)).toMatchObject({ firstName: 'ليلى', familyName: 'حداد' });
  });
});

it('begins with what a search and an appointment say', () => {
  const begin = (search: object | null, appointment?: object) =>
    signupFrom(search, appointment as never, languages);
  expect(begin({ firstName: 'Zoe', gender: null, dob: '1990-04-05' })).toMatchObject({
    names: { fName: 'Zoe' },
    gender: null,
    dob: '1990-04-05',
  });
  expect(begin({ firstName: 'زوي' }, { mobileNo: '+974 5501', gender: 'F' })).toMatchObject({
    names: { fNameR: 'زوي' },
    gender: 'F',
    mobileNo: '9745501',
  });
  expect(begin(null).gender).toBe('M');
});
