import { REGISTRATION_PAYER, VISIT_PAYER } from './hosts';
import { isComplete, policyEntries, takenOver, type PolicyCard } from './policies';

const now = new Date(2027, 0, 15, 9, 0);
const policy = { code: 'G', policyCode: 'GOLD', policyName: 'Gold' };
const insured: PolicyCard = {
  payerGroup: { code: 'PRI', desc: 'Private' },
  payer: { code: 'GULF', desc: 'Gulf Care' },
};
const whole: PolicyCard = { ...insured, policy, policyNo: '007' };

it.each<[string, PolicyCard, registration: boolean, visit: boolean]>([
  ['nothing', {}, false, false],
  ['an insurer', insured, false, true],
  ['a numbered policy', whole, true, true],
  ['one that needs an approval', { ...whole, policy: { ...policy, opCredAuthReqYN: 'Y' } }, false, false],
  ['one that needs its end', { ...whole, policy: { ...policy, acceptPolicyExpiryDateYN: 'Y' } }, false, true],
  ['one that begins today', { ...whole, policyStartDtm: '2027-01-15' }, true, false],
  ['one that ends today', { ...whole, policyEndDtm: '2027-01-15' }, true, false],
  ['one approved for a part of a day', { ...whole, approvedDays: '1.5' }, false, false],
  ['one that begins tomorrow', { ...whole, policyStartDtm: '2027-01-16' }, false, false],
  ['one that ended yesterday', { ...whole, policyEndDtm: '2027-01-14' }, false, false],
])('%s is enough for a registration or a visit', (_, card, registration, visit) => {
  expect([isComplete(card, REGISTRATION_PAYER, now), isComplete(card, VISIT_PAYER, now)]).toEqual([
    registration,
    visit,
  ]);
});

it('goes on from a registration to a visit without the days that a visit refuses', () => {
  const days = { policyStartDtm: '2027-01-15', policyEndDtm: '2027-12-31' };
  const card = takenOver({ ...whole, ...days }, VISIT_PAYER, now);
  expect(card).toEqual({ ...whole, ...days, policyStartDtm: undefined });
});

it('sends every field, also where nothing was entered', () => {
  const [first, second] = policyEntries([{ ...whole, policyEndDtm: '2027-12-31' }, insured], 'STAFF');
  expect(first).toMatchObject({ policy: 'GOLD', policyNo: '007', policyEndDtm: '31/12/2027' });
  expect(second).toEqual({
    payerGroupCode: 'PRI',
    payer: 'GULF',
    policy: '',
    policyNo: '',
    policyStartDtm: '',
    policyEndDtm: '',
    approvedAmount: '',
    approvedDays: '',
    authRef: '',
    authDate: '',
    nonBillingGrp: 'STAFF',
    membershipNo: '',
  });
});
