import { TestBed } from '@angular/core/testing';
import { Opener } from '../app/pages';
import { Dialogs } from '../core/screen/dialogs';
import { GeneralService } from '../core/state/general-service';
import { Resource } from '../core/state/resource';
import { CashCounterCheck } from './cash-counter-check';

it.each<[string, string | undefined, string, boolean, string[], string | undefined]>([
  ['was closed elsewhere', 'active', 'select', true, ['cash_counter_closed_home'], 'again'],
  ['was never open, which is why', undefined, 'select', true, ['Not logged in', ''], 'again'],
  ['was never open, and the reason is another', undefined, 'select', true, ['The clinic is closed'], 'told'],
  ['is open', 'active', 'active', true, [], undefined],
  ['is not for somebody who is elsewhere', undefined, 'select', false, [], undefined],
])('money was refused, and the cash counter %s', async (_, before, now, allow, reads, end) => {
  const resource = { allow, cashCounter: before && { state: before }, label: (key: string) => key };
  const seen: string[] = [];
  const modal = async (_page: string, { reason = '' }) => {
    seen.push(reason);
    return { s: 'S' };
  };
  /** The user logs in where that is the reason. */
  const ask = async ({ message }: { message: string }) => {
    seen.push(message);
    return message.startsWith('Not');
  };
  const getCashCountersForUser = async () => void (resource.cashCounter = { state: now });
  TestBed.configureTestingModule({
    providers: [
      { provide: Resource, useValue: resource },
      { provide: GeneralService, useValue: { getCashCountersForUser } },
      { provide: Dialogs, useValue: { ask } },
      { provide: Opener, useValue: { modal } },
    ],
  });
  const refusal = reads[0]?.includes('_') ? undefined : reads[0];
  expect(await TestBed.inject(CashCounterCheck).reopen(refusal)).toBe(end);
  expect(seen).toEqual(reads);
});
