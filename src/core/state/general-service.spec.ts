import { TestBed } from '@angular/core/testing';
import { coded, form, topic } from '../forms/testing';
import { GeneralService } from './general-service';
import type { Resource } from './resource';
import { fetch, newCore } from './testing';

describe('a payment on the card terminal', () => {
  let service: GeneralService;
  let resource: Resource;

  beforeEach(() => {
    resource = newCore({ method_pos: 'api/pos' });
    service = TestBed.inject(GeneralService);
    resource.initiatedSource = 'T7';
  });

  const sent = () => fetch.mock.calls.map(([, request]) => JSON.parse(request!.body as string));

  it('is started again under its id, and another one of the same amount under its own', async () => {
    fetch.mockRejectedValue(new TypeError('line down'));
    for (const id of ['first', 'first', undefined]) {
      expect(await service.initTransaction('100.00', '80.00', id)).toEqual({ end: 'unanswered' });
    }
    const [start, again, other] = sent();
    expect(start).toMatchObject({ totalAmount: '100.00', paymentAmount: '80.00', initiatedSource: 'T7' });
    expect(again).toEqual(start);
    expect(other.saveId).not.toBe(start.saveId);
  });

  it('needs a terminal', async () => {
    resource.initiatedSource = undefined;
    const message = resource.label('no_terminal_pay');
    expect(await service.initTransaction(1, 1)).toEqual({ end: 'refused', message });
    expect(fetch).not.toHaveBeenCalled();
  });
});

it('the names in forms are asked for anew when one is missing, and those on the phone do until then', async () => {
  newCore({ api_url: 'https://hospital.example/' });
  const service = TestBed.inject(GeneralService);
  const reply = (...codes: string[]) =>
    JSON.stringify({ status: 'SUCCESS', data: codes.map((code) => ({ code, name: `Name of ${code}` })) });
  vi.spyOn(service.storage, 'get').mockResolvedValue(reply('OLD'));
  const set = vi.spyOn(service.storage, 'set').mockResolvedValue(undefined);
  const asking = (...codes: string[]) => [
    form(topic(codes.map((domainCode) => coded('text', {}, { domainCode })))).noteContent,
  ];
  await service.getFormMasters(asking('OLD'));
  expect(fetch).not.toHaveBeenCalled();

  fetch.mockRejectedValueOnce(new TypeError('line down'));
  await service.getFormMasters(asking('OLD', 'NEW'));
  expect(service.fieldNames).toEqual({ OLD: 'Name of OLD' });

  fetch.mockResolvedValueOnce(new Response(reply('OLD', 'NEW')));
  await service.getFormMasters(asking('OLD', 'NEW'));
  expect(service.fieldNames).toEqual({ OLD: 'Name of OLD', NEW: 'Name of NEW' });
  expect(set).toHaveBeenCalledWith('masters', reply('OLD', 'NEW'));
});
