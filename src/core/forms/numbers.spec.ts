import { numbersToPick, stepped } from './numbers';
import { coded, section } from './testing';

describe('a step', () => {
  const range = { minValue: 0, maxValue: '10', stepCounter: 0.1 };

  it.each([
    ['from nothing to the least', undefined, 1, 0],
    ['down from nothing to the least', undefined, -1, 0],
    ['down from 0, which is a value', 0, -1, 0],
    ['without stray digits', '0.8', -1, 0.7],
    ['up to the limit', 9.95, 1, 10],
  ] as const)('goes %s', (_, selected, way, value) => {
    expect(stepped(section('numericDecimalRange', { ...range, selected }), way)).toBe(value);
  });

  it('is as large as the section says, else one or a tenth', () => {
    const limits = { minValue: 0.5, maxValue: 100, selected: 2.5 };
    expect(stepped(section('numericIntegerRange', limits), 1)).toBe(3.5);
    expect(stepped(section('slider', limits), 1)).toBe(2.6);
    expect(
      stepped(coded('slider', { minValue: 0, maxValue: 100, stepCounter: '5' }, { selected: 20 }), -1),
    ).toBe(15);
  });
});

it.each([
  [0, 3, [0, 1, 2, 3]],
  ['5', '7', [5, 6, 7]],
  [1.5, 4, [1.5, 2.5, 3.5]],
  [7, 3, []],
  [undefined, 3, Array.from({ length: 101 }, (_, at) => at)],
])('from %s to %s there are numbers to pick', (minValue, maxValue, numbers) => {
  expect(numbersToPick(section('timePeriod', { minValue, maxValue }))).toEqual(numbers);
});
