import { keptOf, typedInto, type TextKind } from './text-kinds';

/** What a field of a kind holds after a text was typed or pasted in one go, and what its page gets. */
function enter(kind: TextKind, typed: string, longest = Infinity) {
  const { text } = typedInto({ value: typed, selectionStart: typed.length }, kind, longest, '');
  return [text, keptOf(kind, text, '974')];
}

it.each<[TextKind, typed: string, shown: string, kept: string]>([
  ['phone', '٠٥٥ ١٢٣-٤٥', '05512345', '05512345'],
  ['phone', '+974 5501 2345', '+97455012345', '55012345'],
  ['identifier', '\u200fAB-٧٧ 1 ', 'AB-77 1 ', 'AB-77 1'],
  ['name', 'Al ', 'Al ', 'Al'],
  ['name', '\u202bليلى\u202c ', 'ليلى ', 'ليلى'],
  ['email', ' a.b@c.qa ', 'a.b@c.qa', 'a.b@c.qa'],
  ['amount', 'QAR 1,250.50', '1,250.50', '1250.50'],
  ['amount', '1,250,000', '1,250,000', '1250000'],
  ['amount', '١٬٢٥٠٫٥', '1,250.5', '1250.5'],
  // The decimal key of some phones.
  ['amount', '12,', '12,', '12'],
  ['amount', '12,5', '12,5', '12.5'],
  ['amount', '1,25', '1,25', '1.25'],
  ['amount', '1,250', '1,250', '1250'],
  ['amount', '.5', '0.5', '0.5'],
  ['amount', '12.345', '12.34', '12.34'],
  ['measure', '٣٦٫٦', '36٫6', '36.6'],
  ['measure', '36,60', '36,60', '36.60'],
  ['measure', '1.250', '1.250', '1.250'],
  ['measure', '36.', '36.', '36'],
  ['measure', '0,125', '0,125', '0.125'],
  ['measure', '\u200f-.5', '-.5', '-0.5'],
  ['measure', '−2', '−2', '-2'],
  ['count', '1,500', '1,500', '1500'],
  ['count', '١٬٢٥٠٬٠٠٠', '1٬250٬000', '1250000'],
  // It could be either, and must not be taken for one of them.
  ['measure', '1,500', '1,500', '1,500'],
  // No numbers: the page judges them as they were typed.
  ['measure', '120/80', '120/80', '120/80'],
  ['measure', '1e3', '1e3', '1e3'],
  ['count', '> 10', '> 10', '> 10'],
  ['count', '5 kg', '5 kg', '5 kg'],
  ['count', '-', '-', '-'],
])('a field for %s shows "%s" as "%s"', (kind, typed, shown, kept) => {
  expect(enter(kind, typed)).toEqual([shown, kept]);
});

it.each([
  // Cleaned before it is cut.
  ['+974 3311|', '', { text: '9743311', caret: 7 }],
  // A key in the middle of a full field changes nothing behind it.
  ['129|34567', '1234567', { text: '1234567', caret: 2 }],
  // A value that came too long can be mended.
  ['123|567890', '1234567890', { text: '123567890', caret: 3 }],
])('keeps to seven digits in "%s"', (typed, before, expected) => {
  const selectionStart = typed.indexOf('|');
  expect(typedInto({ value: typed.replace('|', ''), selectionStart }, 'digits', 7, before)).toEqual(expected);
});
