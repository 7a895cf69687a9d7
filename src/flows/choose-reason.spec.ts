import { TestBed } from '@angular/core/testing';
import { Resource } from '../core/state/resource';
import { Server } from '../core/server/server';
import { reasonChooser } from './choose-reason';
import { Opener } from '../app/pages';

it('asks for the reasons until there are some, then keeps them for their facility', async () => {
  const lists = [
    undefined,
    { data: {} },
    { data: { 20: 'Late', B: 'Other', 3: 'Early' } },
    { data: { H: 'Here' } },
  ];
  const resource = {
    lang: 'en',
    facilityId: '10',
    keptLists: new Map(),
    label: (key: string) => key,
    showError: vi.fn(),
  };
  const server = { ask: vi.fn(async () => lists.shift()) };
  const opener = { modal: vi.fn(async (_, { listData }) => listData[0]) };
  TestBed.configureTestingModule({
    providers: [
      { provide: Resource, useValue: resource },
      { provide: Server, useValue: server },
      { provide: Opener, useValue: opener },
    ],
  });
  const chooseReason = TestBed.runInInjectionContext(reasonChooser);

  expect(await chooseReason('discountReason')).toBeUndefined();
  expect(await chooseReason('discountReason')).toBeUndefined();
  expect(opener.modal).not.toHaveBeenCalled();
  // Of the first, the server's own trouble was told.
  expect(resource.showError).toHaveBeenCalledExactlyOnceWith('no_reasons_reason');

  expect(await chooseReason('discountReason')).toEqual({ code: '3', value: 'Early' });
  expect(await chooseReason('discountReason')).toEqual({ code: '3', value: 'Early' });
  expect(server.ask).toHaveBeenCalledTimes(3);
  resource.facilityId = '20';
  expect(await chooseReason('discountReason')).toEqual({ code: 'H', value: 'Here' });
});
