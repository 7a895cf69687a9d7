/*
 * Lists the cash counters of a facility and logs staff in at one, by writing their id and the time
 * on the counter's row in the world.
 */
import { getCashCounters, loginCashCounter } from '../src/core/records/cash-counter';
import type { CashCounterRow } from '../src/core/state/types';
import { Refusal, type Answers } from './answers';

/**
 * Rows are keyed by facility id. Each call builds new ones, so logins in one world do not reach
 * another.
 */
export function newCashCounters(): Record<string, CashCounterRow[]> {
  return {
    '10': [
      {
        cashCounterCode: 'C1',
        cashCounterName: 'Main lobby 1',
        LoginBy: 'R1001',
        loginDateTime: '2027-01-01T07:30:00',
      },
      { cashCounterCode: 'C2', cashCounterName: 'Main lobby 2' },
      { cashCounterCode: 'C3', cashCounterName: 'Emergency desk' },
    ],
    '20': [{ cashCounterCode: 'H1', cashCounterName: 'Harbour desk' }],
    '30': [],
  };
}

export function cashCounters(answers: Answers): void {
  answers.on(getCashCounters, ['facilityId'], ({ facilityId }, { world }) => ({
    cashCounterUsers: world.cashCounters[facilityId!] ?? [],
  }));

  answers.on(
    loginCashCounter,
    ['facilityId', 'cashCounterCode', 'openingBalance'],
    (body, { world, staff }) => {
      const counter = world.cashCounters[body.facilityId]?.find(
        (row) => String(row.cashCounterCode) === body.cashCounterCode,
      );
      if (!counter) throw new Refusal('There is no such cash counter.');
      // Refuses whoever asks, even the person who already holds the counter.
      if (counter.LoginBy) throw new Refusal(`${counter.cashCounterName} is already in use.`);
      // Digits with an optional decimal part: '100' and '100.50' pass, while '-5', '.5' and
      // '1,000' do not.
      if (!/^\d+(\.\d+)?$/.test(body.openingBalance))
        throw new Refusal('The opening balance is not an amount.');
      counter.LoginBy = staff.resourceId;
      counter.loginDateTime = new Date().toISOString();
      return {};
    },
  );
}
