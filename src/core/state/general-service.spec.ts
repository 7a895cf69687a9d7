import { TestBed } from '@angular/core/testing';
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
