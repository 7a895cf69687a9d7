import { reasonsOf } from './master-calls';

it.each([
  ['one language, numbers first', { B: 'Other', 10: 'Late', 9: 'Early' }, ['Early', 'Late', 'Other']],
  ['every language', { en: { A: 'Pain' }, ar: { A: 'ألم' } }, ['ألم']],
  ['another language alone', { en: { A: 'Pain' } }, ['Pain']],
  ['nothing', undefined, []],
])('reads the reasons of %s', (_, texts, values) => {
  expect(reasonsOf(texts, 'ar').map(({ value }) => value)).toEqual(values);
});
