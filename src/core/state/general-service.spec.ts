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

  it('started again after a lost answer is the same payment, but its status is asked for anew', async () => {
    fetch.mockRejectedValue(new TypeError('line down'));
    for (let tries = 0; tries < 2; tries++) {
      expect(await service.initTransaction('100.00', '80.00')).toEqual({ end: 'unanswered' });
      await service.checkTransaction('X1');
    }
    const [start, status, startAgain, statusAgain] = sent();
    expect(start).toMatchObject({ totalAmount: '100.00', paymentAmount: '80.00', initiatedSource: 'T7' });
    expect(startAgain).toEqual(start);
    expect(statusAgain.saveId).not.toBe(status.saveId);
  });

  it('needs a terminal', async () => {
    resource.initiatedSource = undefined;
    const message = 'Set POS device Id in My Preference';
    expect(await service.initTransaction(1, 1)).toEqual({ end: 'refused', message });
    expect(fetch).not.toHaveBeenCalled();
  });
});
