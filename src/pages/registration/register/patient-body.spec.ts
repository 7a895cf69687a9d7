import dayjs from 'dayjs';
import type { PatientInfo } from '../../../core/records/patient';
import type { NameLanguage } from './names';
import { changedRecord, newRecord } from './patient-body';
import { newSignup, noCode, signupFrom, signupFromRecord } from './signup';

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
    namePrefix: 'MRS',
    altIdType: 'NATID',
    altId: '28963410463',
    address1: 'Building 5',
    city: 'Doha',
    cityCode: 'DOH',
    state: 'DA',
    town: 'T1',
    pinCodeId: 'PIN1',
  };
  /** What goes out after `typed` was changed on the form, while a colleague changed `meanwhile`. */
  const change = (typed: object, meanwhile: object = {}, of = record, idsAsList = false) => {
    const before = signupFromRecord(of, languages);
    const now = { ...of, ...meanwhile };
    return changedRecord({ ...before, ...typed }, before, now, { ...options, idsAsList });
  };
  const { namePrefix: prefix, cityCode: city, ...held } = record;
  const untouched = {
    ...held,
    patientId: undefined,
    prefix,
    city,
    address2: '',
    kinRelation: { code: '', desc: '' },
  };

  it.each([
    ['nothing', {}, {}, {}],
    ['a number', { mobileNo: '66001122' }, {}, { mobile: '66001122' }],
    [
      'what a colleague changed',
      { mobileNo: '66001122' },
      { email: 'l@care.org', address1: 'Tower 2' },
      null,
    ],
    ['a number that a server sends as one', {}, { mobile: 55012345 }, { mobile: 55012345 }],
    ['a city that only has a name', {}, { city: 'Dokhan', cityCode: undefined }, { city: undefined }],
    ['an exact date', { dob: '1989-11-06' }, {}, { dob: '1989-11-06', approxAge: '' }],
    [
      'an e-mail and identifier that go',
      { email: '', alter: noCode() },
      {},
      { email: '', altIdType: '', altId: '' },
    ],
    [
      'a second name',
      { names: { fName: 'Layla', lName: 'Haddad', sName: 'Ann' } },
      {},
      { secondName: 'Ann' },
    ],
    [
      'another place, whole',
      { city: { code: 'KHO', desc: '' }, state: { code: 'KH', desc: '' }, town: noCode(), pincode: noCode() },
      { town: 'T2', pinCodeId: 'PIN2' },
      { city: 'KHO', state: 'KH', town: '', pinCodeId: '' },
    ],
    [
      'a citizen of another country',
      { citizen: 'N', nationality: { code: 'IN', desc: '' } },
      {},
      { nationality: 'IN', city: '', state: '', town: '', pinCodeId: '', address3: '', address4: '' },
    ],
  ])('holds %s beside all that stands', (_, typed, meanwhile, changed) => {
    const expected = changed ?? { mobile: '66001122', ...meanwhile };
    expect(JSON.parse(JSON.stringify(change(typed, meanwhile)))).toEqual(
      JSON.parse(JSON.stringify({ ...untouched, ...expected })),
    );
  });

  it('keeps the identifiers that the form does not show', () => {
    const altIds = ['NATID', 'PP'].map((altIdType) => ({ altIdType, altId: `${altIdType}1` }));
    const typed = { alter: { code: 'NATID', desc: 'NATID2' } };
    const { altIds: changed } = change(typed, {}, { ...record, altIds }, true);
    expect(changed).toEqual([{ altIdType: 'NATID', altId: 'NATID2' }, altIds[1]]);
  });

  it('keeps an Arabic name Arabic', () => {
    const arabic = { ...record, firstName: 'ليلى', familyName: 'حداد' };
    expect(change({}, {}, arabic)).toMatchObject({ firstName: 'ليلى', familyName: 'حداد' });
  });
});

it('begins with what a search and an appointment say', () => {
  const begin = (search: object | null, appointment?: object) =>
    signupFrom(search, appointment as never, languages, '974');
  expect(begin({ firstName: 'Zoe', gender: null, dob: '1990-04-05' })).toMatchObject({
    names: { fName: 'Zoe' },
    gender: null,
    dob: '1990-04-05',
  });
  expect(begin({ firstName: 'زوي' }, { mobileNo: '+974 5501 2345', gender: 'F' })).toMatchObject({
    names: { fNameR: 'زوي' },
    gender: 'F',
    mobileNo: '55012345',
  });
  expect(begin(null).gender).toBe('M');
  const booked = (months: number) => ({ approxAge: 'Y', dob: dayjs().subtract(months, 'month').format() });
  expect(begin(null, booked(18))).toMatchObject({ age: '18', calendar: 'M' });
  expect(begin(null, booked(40))).toMatchObject({ age: '3', calendar: 'Y' });
});
