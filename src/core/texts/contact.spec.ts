import { emailError, mobileError, mobileOf } from './contact';

it.each([
  ['5501 2345', '55012345'],
  ['+974 5501-2345', '55012345'],
  ['00974 55012345', '55012345'],
  ['\u202a(+٩٧٤) ٥٥٠١٢٣٤٥\u202c', '55012345'],
  ['97412345', '97412345'],
  ['+91 98765 43210', '919876543210'],
  ['0055012', '0055012'],
  ['AK 5501', ''],
  ['7001/207', ''],
])('reads the mobile number "%s" as "%s"', (written, mobile) =>
  expect(mobileOf(written, '974')).toBe(mobile),
);

it.each([
  ['', true],
  ['zoe@care.org', true],
  ['zoe.m-k_1@mail.care.co.in', true],
  ['zoe@care.info', false],
  ['zoe@care', false],
  ['zoe..m@care.org', false],
  ['zoe@-care.org', false],
  ['زوي@care.org', false],
  ['a'.repeat(100_000), false],
  ['a@' + 'a.'.repeat(50_000), false],
])('takes the e-mail address "%.20s": %s', (email, good) => {
  const start = performance.now();
  expect(emailError(email) === undefined).toBe(good);
  // A pattern that tries every way to part these texts takes many seconds.
  expect(performance.now() - start).toBeLessThan(1000);
});

it('holds a mobile number to the length of the facility, else to that of the deployment', () => {
  const facility = { registrationParams: { mobile: { minLength: 10 } }, minLengthOfMobileNo: 8 };
  const error = 'Please_enter_valid_mobile_number_msg_reg';
  expect(mobileError('055012345', facility)).toBe(error);
  expect(mobileError('05501234', { ...facility, registrationParams: undefined })).toBeUndefined();
  expect(mobileError('', facility)).toBeUndefined();
});
