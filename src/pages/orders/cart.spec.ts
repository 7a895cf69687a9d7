import type { OrderConcept, OrderDirective } from '../../core/records/order';
import {
  addToCart,
  forbidden,
  notOrdered,
  orderedOf,
  takeEstimate,
  takeOut,
  unfilled,
  type CartDirective,
} from './cart';
import { noteEarlier, soughtBy } from './duplicates';

const directive = (directiveCode: string, allowMultiple: boolean, ...concepts: OrderConcept[]) =>
  ({ directiveCode, name: directiveCode, allowMultiple, directiveControls: {}, concepts }) as OrderDirective;

const form = (...selected: string[]) => ({
  topics: [
    {
      topic: 'Prescription',
      sections: selected.map((start) => ({
        type: 'date' as const,
        domainCode: 'PRESSTART',
        selected: start,
      })),
    },
  ],
});

describe('the order cart', () => {
  let cart: CartDirective[];
  beforeEach(() => (cart = []));

  it.each([
    ['adds to what it has of a directive', true, ['A', 'B']],
    ['keeps the last of a directive that takes one', false, ['B']],
  ])('%s', (_, allowMultiple, held) => {
    addToCart(cart, directive('LAB', allowMultiple, { id: 'A' }));
    addToCart(cart, directive('LAB', allowMultiple, { id: 'B' }));
    expect(cart.map(({ concepts }) => concepts.map(({ id }) => id))).toEqual([held]);
  });

  it('lets a stop for duplicates hold up its own directive alone', () => {
    const old = { catalogCode: 'A', startDateTime: '2027-01-01T08:00:00' };
    const lab = addToCart(cart, directive('LAB', true, { id: 'A' }));
    const rad = addToCart(cart, directive('RAD', true, { id: 'A', old }));
    lab.stopsDuplicates = true;
    expect(forbidden(cart)).toBeUndefined();
    rad.stopsDuplicates = true;
    expect(forbidden(cart)).toBe(rad.concepts[0]);
    expect(takeOut(cart, rad.concepts[0]!)).toEqual([lab]);
  });

  it('is estimated as a whole, or not at all', () => {
    addToCart(cart, directive('LAB', true, { id: '7' }, { id: 'B' }));
    const lines = [
      { orderCatalog: 7, netAmount: 50.1 },
      { orderCatalog: 'other', netAmount: '0.20' },
    ];
    expect(takeEstimate(cart, lines)).toBe(50_30);
    expect(cart[0]!.concepts.map(({ netAmount }) => netAmount)).toEqual([50.1, undefined]);
    expect(takeEstimate(cart, [...lines, { orderCatalog: 'B', netAmount: 'soon' }])).toBeUndefined();
    expect(takeEstimate(cart, [])).toBeUndefined();
  });

  it('sends the forms that were submitted, and knows which are missing', () => {
    const noteContent = form();
    addToCart(
      cart,
      directive(
        'MED',
        true,
        { id: 'A', noteContent, noteMandatory: 'N' },
        { id: 'B', noteContent, noteMandatory: 'Y' },
      ),
    );
    expect(unfilled(cart)?.concept.id).toBe('B');
    const tOutcome = [{ topic: 'T', outcome: 'High', scoreValue: 3, scoreDomain: null }];
    cart[0]!.concepts[1]!.tOutcome = tOutcome;
    expect(unfilled(cart)).toBeUndefined();
    expect(orderedOf(cart)).toEqual([
      {
        directiveCode: 'MED',
        concepts: [
          { conceptCode: 'A', flagType: 'R' },
          { conceptCode: 'B', flagType: 'R', noteContent, tOutcome },
        ],
      },
    ]);
  });
});

it('keeps what was filled or marked anew since it was sent', () => {
  const cartOf = (tablets: string, flagType: 'R' | 'U') => [
    directive('MED', true, { id: 'A', noteContent: form(tablets), tOutcome: [] }, { id: 'B', flagType }),
  ];
  const left = (...now: Parameters<typeof cartOf>) =>
    notOrdered(cartOf(...now), orderedOf(cartOf('2', 'R'))).flatMap(({ concepts }) =>
      concepts.map(({ id }) => id),
    );
  expect([left('2', 'R'), left('5', 'R'), left('2', 'U')]).toEqual([[], ['A'], ['B']]);
});

it('looks for earlier prescriptions by each of their start dates, and for all else by now', () => {
  const now = new Date(2027, 0, 2, 14, 5, 9);
  const concepts = [{ id: 'A', noteContent: form('one', 'two') }, { id: 'B' }];
  const medicine = { ...directive('MED', true), directiveControls: { isPrescription: 'Y' } };
  expect(soughtBy(medicine, concepts, now)).toEqual({
    dateTime: '',
    concepts: [
      { conceptCode: 'A', dateTime: 'one' },
      { conceptCode: 'A', dateTime: 'two' },
    ],
  });
  expect(soughtBy(directive('LAB', true), concepts, now)).toEqual({
    dateTime: expect.stringMatching(/^2027-01-02T14:05:09[+-]\d\d:\d\d$/),
    concepts: ['A', 'B'],
  });
});

it('notes the latest of the earlier orders, and forgets one that is there no longer', () => {
  const order = (catalogCode: string, startDateTime: string) => ({ catalogCode, startDateTime });
  const concepts: OrderConcept[] = [{ id: 'A' }, { id: 'B', old: order('B', '2027-01-01T08:00:00') }];
  noteEarlier(concepts, [
    order('A', '2027-01-01T08:00:00'),
    order('A', '2027-01-02T08:00:00'),
    order('A', '2026-12-31T08:00:00'),
  ]);
  expect(concepts.map(({ old }) => old?.startDateTime)).toEqual(['2027-01-02T08:00:00', undefined]);
});
