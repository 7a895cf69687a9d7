import { TestBed } from '@angular/core/testing';
import { Resource } from '../core/state/resource';
import { Server } from '../core/server/server';
import { patientFinder } from './find-patient';
import { Opener } from '../app/pages';

const layla = { patientId: '7001207' };
const karim = { patientId: '7001200' };

it.each([
  ['one match is taken', { cg7: [layla] }, ['cg7'], layla, 0, []],
  ['one who has it in capitals, too', { CG7: [layla] }, ['cg7', 'CG7'], layla, 0, []],
  ['of several the user chooses', { cg7: [layla, karim] }, ['cg7'], karim, 1, []],
  [
    'one whose mobile number is written otherwise',
    { 55012345: [layla] },
    ['+974 5501 2345', '55012345'],
    layla,
    0,
    [],
  ],
  ['without a match the page hears so', {}, ['cg7', 'CG7'], undefined, 0, [['cg7']]],
  ['a failed search, already told, gives nobody', undefined, ['cg7'], undefined, 0, []],
])('finding a patient by key: %s', async (_, patients, keys, found, choices, unknown) => {
  const server = {
    ask: vi.fn(
      async (_call, { key }: { key: string }) =>
        patients && { data: (patients as Record<string, object[]>)[key] },
    ),
  };
  const opener = { modal: vi.fn(async () => karim) };
  const resource = { label: (key: string) => key, default_isd_code: '974' };
  const nobody = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: Resource, useValue: resource },
      { provide: Server, useValue: server },
      { provide: Opener, useValue: opener },
    ],
  });

  expect(await TestBed.runInInjectionContext(patientFinder)(` ${keys[0]} `, nobody)).toBe(found);
  expect(server.ask.mock.calls.map(([, { key }]) => key)).toEqual(keys);
  expect(opener.modal).toHaveBeenCalledTimes(choices);
  expect(nobody.mock.calls).toEqual(unknown);
});
