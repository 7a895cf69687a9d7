import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { getClinicLists } from '../src/core/records/master-calls';
import { getVisitCharges } from '../src/core/records/visit-calls';
import type { LabelKey } from '../src/core/texts/labels';
import { deskForTests } from './phone';
import { signIn, textsOf } from './staff';

const desk = await deskForTests();

/** A button, a row or a box, by a part of its name. */
type Tap = string | RegExp;

/** What clerks do most, with the most taps that it may take: keys typed, also the last one of a search, are none. */
const JOBS: [job: string, most: number, work: (clerk: Clerk) => Promise<void>, end: string][] = [
  [
    'finds a patient',
    3,
    async ({ tap, type }) => {
      await tap('Find patient');
      await type('mobile_number_srh', '55012345');
      await tap(/Karim Haddad/);
      await tap('Patient details');
    },
    'Patient',
  ],
  [
    'takes a deposit',
    3,
    async ({ tap, type }) => {
      await tap('Deposits');
      await type('patient_identifier_srh', '7001207');
      await type('deposit_amount_cDep', '250');
      await tap('I have collected the cash');
      await tap('Take deposit');
    },
    'Deposit taken',
  ],
  [
    'takes the money for a bill',
    5,
    async ({ tap, type }) => {
      await tap('Bills and receipts');
      await type('patient_identifier_srh', '7001200');
      await tap('Agree');
      await tap('Continue');
      await tap('I have collected the cash');
      await tap('Settle bill');
    },
    'Settled',
  ],
  [
    'books an appointment',
    6,
    async ({ tap, type }) => {
      await tap('Book appointment');
      await tap('General medicine clinic');
      await tap(/: [1-9]\d* free/);
      await tap('Follow-up');
      await tap(/^\d\d:\d\d$/);
      await type('patient_identifier_srh', '7001207');
      await tap('Book appointment');
    },
    'Appointment booked',
  ],
  [
    'registers somebody who walks in',
    8,
    async ({ tap, type }) => {
      await tap('Register visit');
      await type('patient_or_appointment_vReg', '7001228');
      await tap('Skin clinic');
      await tap(/^Dr/);
      await tap('Consultation');
      await tap('New visit');
      await tap('Continue');
      await tap('I have collected the cash');
      await tap('Register visit');
    },
    'Visit registered',
  ],
];

function clerkAt(phone: Page) {
  let taps = 0;
  return {
    taps: () => taps,
    tap: async (name: Tap) => {
      taps++;
      const [button, box] = (['button', 'checkbox'] as const).map((role) =>
        phone.getByRole(role, { name, exact: true }),
      );
      const control = button!.or(box!);
      await control.filter({ visible: true }).first().click();
    },
    /** Types where the cursor is already. */
    type: async (field: LabelKey, text: string) => {
      await phone
        .getByLabel((await textsOf(phone))(field))
        .and(phone.locator(':focus'))
        .waitFor();
      await phone.keyboard.type(text);
      await phone.keyboard.press('Enter');
    },
  };
}

type Clerk = ReturnType<typeof clerkAt>;

for (const [job, most, work, end] of JOBS) {
  test(`a clerk ${job} with at most ${most} taps`, async () => {
    const phone = await desk.phone();
    await signIn(phone);
    const clerk = clerkAt(phone);
    await work(clerk);
    await phone.getByText(end, { exact: true }).filter({ visible: true }).first().waitFor();
    assert.ok(clerk.taps() <= most, `${clerk.taps()} taps`);
  });
}

test('what was tapped stays pressed until the server has answered', async () => {
  const phone = await desk.phone();
  await signIn(phone);
  const { tap, type } = clerkAt(phone);
  const look = (control: Locator) =>
    control.evaluate((button) => getComputedStyle(button.shadowRoot?.firstElementChild ?? button).boxShadow);
  /** How it looks while the server takes its time. */
  const lookMeanwhile = async (control: Locator, path: string) => {
    let answer = () => {};
    const until = new Promise<void>((done) => (answer = done));
    desk.hospital.misbehave(path, { kind: 'held', until });
    await control.click();
    await phone.locator('ion-loading').waitFor();
    const meanwhile = await look(control);
    answer();
    return meanwhile;
  };

  await tap('Register visit');
  await type('patient_or_appointment_vReg', '7001228');
  const clinic = phone.locator('button', { hasText: 'Skin clinic' });
  await clinic.waitFor();
  const row = await look(clinic);
  assert.notEqual(await lookMeanwhile(clinic, getClinicLists.path), row);

  for (const name of [/^Dr/, 'Consultation', 'New visit']) await tap(name);
  const goOn = phone.locator('ion-button', { hasText: 'Continue' });
  const button = await look(goOn);
  desk.hospital.misbehave(getVisitCharges.path, { kind: 'refuse', message: 'Try again later.' });
  await goOn.click();
  await phone.getByText('Try again later.').waitFor();
  await tap('OK');
  assert.equal(await look(goOn), button);
  assert.notEqual(await lookMeanwhile(goOn, getVisitCharges.path), button);
});
