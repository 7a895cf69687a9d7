/*
 * Runs identifierFor through a table in which each row gives a citizenship, the facility's rules,
 * the known types and the whole expected answer. Together the rows pin down which source of a code
 * wins.
 */
import { identifierFor } from './identifiers';

/**
 * The order counts: a citizen under free rules gets the first entry, NATID.
 */
const types = ['NATID', 'AK', 'PP'].map((code) => ({ code, desc: code }));
const free = { isAltIdsMandatory: false, additionalCheck: null };
/**
 * Names a code for citizens only, so a resident (W) under these rules still falls through to the
 * category's AK.
 */
const strict = { ...free, isAltIdsMandatory: true, mandatoryAltIdCodes: { citizen: 'NATID' } };

it.each([
  ['a citizen, freely', { citizen: 'Y' }, free, types, { code: 'NATID', needed: false }],
  ['a citizen, strictly', { citizen: 'Y' }, strict, types, { code: 'NATID', needed: true }],
  ['a visitor, freely', { citizen: 'N', citizenType: 'V' }, free, types, { code: 'PP', needed: false }],
  ['a resident, strictly', { citizen: 'N', citizenType: 'W' }, strict, types, { code: 'AK', needed: true }],
  ['a guest of unknown category', { citizen: 'N' }, strict, types, { code: undefined, needed: false }],
  [
    'a resident where all others need a passport',
    { citizen: 'N', citizenType: 'W' },
    { ...strict, mandatoryAltIdCodes: { nonCitizen: 'PP' } },
    types,
    { code: 'PP', needed: true },
  ],
  [
    'a citizen of a type that says of itself that it is needed',
    { citizen: 'Y' },
    { ...free, additionalCheck: { altIdControlByCitizen: { isNatialityIdMandatory: true } } },
    [],
    { code: 'NATID', needed: false },
  ],
  [
    'anybody',
    { citizen: 'N' },
    free,
    [types[0]!, { ...types[1]!, mandatory: true }],
    { code: 'AK', needed: false },
  ],
] as const)('%s', (_, signup, rules, known, wanted) => {
  // Compares needed as well: a type marked mandatory gives AK, yet needed stays false under free
  // rules.
  expect(identifierFor(signup, rules, known)).toEqual(wanted);
});
