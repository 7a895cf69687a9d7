import type { Section } from './form-record';
import { summaryOf } from './prescription';

it('sums up a prescription in lines, each with what is answered', () => {
  const section = (
    domainCode: string,
    selected?: Section['selected'],
    more: Partial<Section> = {},
  ): Section => ({
    type: 'text',
    domainCode,
    selected,
    ...more,
  });
  const sections = [
    section('PRESFRQ', 'Twice a day'),
    section('PRESDAYS', 5, { dropdownOptionSelected: 'Days' }),
    section('PRESSTART'),
    section('PRESROUTE', 'By mouth'),
    section('PRESDOSE', 2),
    section('PRESPRN', true, { domainName: 'When needed' }),
    section('PRESIV', false, { domainName: 'Into a vein' }),
    section('OTHER', 'x'),
  ];
  const further = { topic: 'Later', sections: [section('PRESRMKS', 'never told')] };
  expect(summaryOf({ topics: [{ topic: 'First', sections }, further] })).toEqual([
    ['By mouth', '2'],
    ['Twice a day', '5 Days'],
    ['When needed'],
  ]);
  const start = [section('PRESSTART', '2027-01-02T09:00:00.000Z')];
  expect(summaryOf({ topics: [{ topic: 'First', sections: start }] })).toEqual([['02/01/2027']]);
  expect(summaryOf(undefined)).toEqual([]);
});
