import { TestBed } from '@angular/core/testing';
import { Opener } from '../app/pages';
import { Dialogs } from '../core/screen/dialogs';
import { GeneralService } from '../core/state/general-service';
import { Resource } from '../core/state/resource';
import { CashCounterCheck } from './cash-counter-check';

it.each<[string, string | undefined, string, boolean, string | undefined]>([
  ['was closed elsewhere', 'active', 'select', true, 'cash_counter_closed_home'],
  ['was never open', undefined, 'select', true, 'This_action_requires_cc_login_home'],
  ['is open', 'active', 'active', true, undefined],
  ['is not for somebody who is elsewhere', undefined, 'select', false, undefined],
])('money was refused, and the cash counter %s', async (_, before, now, allow, reason) => {
  const resource = { allow, cashCounter: before && { state: before } };
  const modal = vi.fn(async () => ({ s: 'S' }));
  const getCashCountersForUser = async () => void (resource.cashCounter = { state: now });
  TestBed.configureTestingModule({
    providers: [
      { provide: Resource, useValue: resource },
      { provide: GeneralService, useValue: { getCashCountersForUser } },
      { provide: Dialogs, useValue: {} },
      { provide: Opener, useValue: { modal } },
    ],
  });
  expect(await TestBed.inject(CashCounterCheck).reopen()).toBe(!!reason);
  expect(modal.mock.calls).toEqual(reason ? [['SelectCashCounter', { reason }]] : []);
});
