import { directiveGroups, tileGroups } from './catalogue-groups';

const tile = (directive_id: string, concept_id: string) => ({
  directive_id,
  concept_id,
  directive_name: directive_id,
  concept_name: concept_id,
});

it('groups the tiles by directive, with work across hospitals beside appointment booking', () => {
  const concepts = [tile('OP', 'QMAPPTBK'), tile('BILL', 'OPDEPOSIT'), tile('OP', 'QMOPVSTREG')];
  const codes = (across: boolean) =>
    tileGroups(concepts, across).map((group) => group.map((concept) => concept.concept_id));
  expect(codes(false)).toEqual([['QMAPPTBK', 'QMOPVSTREG'], ['OPDEPOSIT']]);
  expect(codes(true)).toEqual([['QMAPPTBK', 'QMOPVSTREG', 'QMACROSSAPPT'], ['OPDEPOSIT']]);
  expect(concepts).toHaveLength(3);
});

it('puts directives into the groups of each facility', () => {
  const row = (code: string, facility_id: string, directiveCode: string) => ({
    code,
    name: code,
    localName: null,
    seq_no: '1',
    context: 'N',
    facility_id,
    directiveCode,
    directiveName: directiveCode,
    localDirectiveName: null,
  });
  const groups = directiveGroups([row('ORD', '10', 'LAB'), row('ORD', '20', 'LAB'), row('ORD', '10', 'RAD')]);
  expect(groups).toHaveLength(2);
  expect(groups[0]).toEqual({
    code: 'ORD',
    name: 'ORD',
    localName: null,
    seq_no: '1',
    context: 'N',
    facility_id: '10',
    directives: [
      { directiveCode: 'LAB', directiveName: 'LAB', localDirectiveName: null },
      { directiveCode: 'RAD', directiveName: 'RAD', localDirectiveName: null },
    ],
  });
});
