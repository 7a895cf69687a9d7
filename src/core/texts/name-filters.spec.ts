import { ConPipe, DirPipe } from './name-filters';

it('keeps what begins with the search text, in any letter case', () => {
  const concepts = [{ label: 'Blood count' }, { label: 'White blood' }, {}, { label: 'blood gas' }];
  expect(new ConPipe().transform(concepts, ['BLOOD'])).toEqual([concepts[0], concepts[3]]);
  expect(new ConPipe().transform(concepts)).toBe(concepts);
  const directives = [{ name: 'Laboratory' }, { name: 'Radiology' }];
  expect(new DirPipe().transform(directives, ['rad'])).toEqual([directives[1]]);
  expect(new DirPipe().transform(directives, [''])).toEqual([]);
});
