import { TestBed } from '@angular/core/testing';
import { Resource } from '../core/state/resource';
import { Server } from '../core/server/server';
import { patientFinder } from './find-patient';
import { Opener } from '../app/pages';

const layla = { patientId: '7001207' };
const karim = { patientId: '7001200' };

it.each([
  ['one match is taken', { data: [layla] }, layla, 0, []],
  ['of several the user chooses', { data: [layla, karim] }, karim, 1, []],
  ['without a match the page hears so', { data: [] }, undefined, 0, [['CG7']]],
  ['a failed search, already told, gives nobody', undefined, undefined, 0, []],
])('finding a patient by key: %s', async (_, reply, found, choices, unknown) => {
  const server = { ask: vi.fn(async () => reply) };
  const opener = { modal: vi.fn(async () => karim) };
  const resource = { label: (key: string) => key };
  const nobody = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: Resource, useValue: resource },
      { provide: Server, useValue: server },
      { provide: Opener, useValue: opener },
    ],
  });

  expect(await TestBed.runInInjectionContext(patientFinder)(' cg7 ', nobody)).toBe(found);
  expect(server.ask.mock.calls[0]).toContainEqual({ key: 'CG7' });
  expect(opener.modal).toHaveBeenCalledTimes(choices);
  expect(nobody.mock.calls).toEqual(unknown);
});
