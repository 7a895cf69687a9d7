import { TestBed } from '@angular/core/testing';
import { GeneralService } from './general-service';
import type { Resource } from './resource';
import { dialogs, fetch, newCore, uncover } from './testing';

describe('a payment on the card terminal', () => {
  let service: GeneralService;
  let resource: Resource;

  beforeEach(() => {
    resource = newCore({ method_pos: 'api/pos' });
    service = TestBed.inject(GeneralService);
    resource.labels = { something_went_wrong_resErr: 'Went wrong' };
    resource.initiatedSource = 'T7';
  });

  const reply = (body: unknown, status = 200) =>
    fetch.mockImplementation(async () => new Response(JSON.stringify(body), { status }));

  it('asks for the amount and gives the id by which the payment is known', async () => {
    reply({ status: 'SUCCESS', data: { transactionId: 'X1' } });
    expect(await service.initTransaction('100.00', '80.00')).toBe('X1');
    expect(JSON.parse(fetch.mock.calls[0]![1]!.body as string)).toEqual({
      totalAmount: '100.00',
      paymentAmount: '80.00',
      deviceSerialNo: expect.any(String),
      initiatedSource: 'T7',
    });
  });

  it.each([
    [
      'the terminal refuses',
      { status: 'FAILURE', data: { transactionId: 'X1' }, message: 'Busy' },
      200,
      'Busy',
    ],
    ['there is no id', { status: 'SUCCESS', data: {} }, 200, 'Went wrong'],
    ['the call fails', { error: { message: 'No line' } }, 500, 'Error'],
  ])('fails with a text when %s', async (_, body, status, text) => {
    reply(body, status);
    await expect(service.initTransaction(1, 1)).rejects.toBe(text);
    expect(uncover).toHaveBeenCalledTimes(1);
    expect(dialogs.ask).toHaveBeenCalledTimes(status === 500 ? 1 : 0);
  });

  it('needs a terminal, and a payment to cancel', async () => {
    await service.cancelTransaction(undefined, 5);
    resource.initiatedSource = undefined;
    await service.cancelTransaction('X1', 5);
    await expect(service.initTransaction(1, 1)).rejects.toBe('Set POS device Id in My Preference');
    expect(fetch).not.toHaveBeenCalled();
  });
});
