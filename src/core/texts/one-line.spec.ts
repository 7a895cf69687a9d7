import { oneLine } from './one-line';

// Other tests may have left the page in Arabic.
beforeEach(() => (document.dir = 'ltr'));

it('tells a phone number that a server sent as a number, and leaves out what is missing', () => {
  expect(oneLine(['7 Y', undefined, '', 55018820 as never])).toBe(
    '\u20687\u00a0Y\u2069\u00a0· \u206855018820\u2069',
  );
});

it('is empty without facts in Arabic, too', () => {
  document.dir = 'rtl';
  expect(oneLine([undefined])).toBe('');
});
