import { TestBed } from '@angular/core/testing';
import { Resource } from '../core/resource';
import { Server } from '../core/server';
import { patientChooser } from './choose-patient';
import { Opener } from './pages';

const [amal, badr] = [{ patientId: '1' }, { patientId: '2' }];

it.each([
  { found: 'one patient', reply: { data: [amal] }, taken: '1', asked: 0, told: 0 },
  { found: 'several', reply: { data: [amal, badr] }, taken: '2', asked: 1, told: 0 },
  { found: 'nobody', reply: { data: [] }, taken: undefined, asked: 0, told: 1 },
  { found: 'trouble, which the server call tells', reply: undefined, taken: undefined, asked: 0, told: 0 },
])('a number leads to a patient: $found', async ({ reply, taken, asked, told }) => {
  const showError = vi.fn();
  const popover = vi.fn(async () => badr);
  TestBed.configureTestingModule({
    providers: [
      { provide: Resource, useValue: { showError } },
      { provide: Server, useValue: { ask: async () => reply } },
      { provide: Opener, useValue: { popover } },
    ],
  });
  const patient = await TestBed.runInInjectionContext(patientChooser)('33112233', 'No patients found');
  expect(patient?.patientId).toBe(taken);
  expect([popover, showError].map((call) => call.mock.calls.length)).toEqual([asked, told]);
});
