import { amountError } from './amount-error';

const NO_AMOUNT = 'Please_enter_valid_number_cDep';
const TOO_MUCH = 'As_per_Govt_policy_you_can_not_deposit_more_than_two_lac_msg_cDep';

it.each([
  ['500', 500, undefined],
  ['500.00', '500.00', undefined],
  ['501', 500, TOO_MUCH],
  ['200001', undefined, undefined],
  ['200001', 'none', undefined],
  ['250.50', undefined, NO_AMOUNT],
  ['0', 500, NO_AMOUNT],
  ['', 500, NO_AMOUNT],
])('a deposit of "%s" where at most %s is taken: %s', (typed, limit, error) => {
  expect(amountError(typed, limit)).toBe(error);
});
