import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import type { LabelKey } from '../src/core/texts/labels';
import { BILLS, ENTRIES, MANY_PATIENTS, PATIENTS, REASONS } from '../src/workbench/samples';
import { deskForTests } from './phone';
import { textsOf } from './staff';

const desk = await deskForTests('workbench');
const phone = await desk.phone();

const [ahmad, abdulrahman] = ENTRIES;

/** What is opened, what is tapped in it (labels or texts), and what the opening page gets. */
const CHOICES: [opening: string, taps: string[], result: unknown][] = [
  ['Patients, mark one', ['02 May 1984', '30 Nov 1958', 'Continue_single_pApp'], PATIENTS[2]],
  ['Forty patients, mark one', ['100539', 'Continue_single_pApp'], MANY_PATIENTS[39]],
  ['Patients, tap one', ['30 Nov 1958'], PATIENTS[2]],
  ['Patients across hospitals', ['02 May 1984', 'Continue_single_pApp'], ahmad],
  ['Reasons', ['Ordered by mistake', 'Continue_single_pApp'], REASONS[1]],
  ['Bills of a period', ['عيادة الأنف والأذن والحنجرة (O)'], BILLS[2]],
  [
    'Appointment of one patient',
    ['Continue_single_pApp'],
    { appointment: ahmad!.appointments![0], patientInfo: ahmad!.patientInfo },
  ],
  [
    'Visits and unsettled bills',
    ['Cardiology (O) - QAR 120.00', 'B-2041 - QAR 75.50', 'Continue_single_pApp'],
    { bill: ahmad!.unsettled![0], patientInfo: ahmad!.patientInfo },
  ],
  [
    'Visits and unsettled bills',
    ['Select_patient_to_view_pApp', 'Continue_single_pApp'],
    { patientSelect: {}, patientInfo: abdulrahman!.patientInfo, billData: abdulrahman },
  ],
  [
    'Visits to order for',
    ['Blood count', 'Continue_single_pApp'],
    { encounter: ahmad!.encounters![1], patientInfo: ahmad!.patientInfo },
  ],
  ['Active visits', ['Proceed_single_pApp'], 'Y'],
  ['Order priority', ['urgent_fMore'], 'U'],
  ['Patient options', ['Edit_patient_fMore'], 'E'],
  ['Settled bill options', ['cancel_receipt_fMore'], 'CANCELRPT'],
  ['Diary actions', ['Force book'], 'FORCEBOOK'],
];

test('what staff choose comes back to the page that asked, in Arabic, too', async () => {
  await phone.getByRole('button', { name: 'العربية' }).click();
  const text = await textsOf(phone);
  for (const [opening, taps, result] of CHOICES) {
    const list = await open(opening);
    for (const tap of taps) {
      const label = text(tap as LabelKey);
      await list.getByText(label ?? tap, { exact: !!label }).click();
    }
    assert.deepEqual(await answer(), result, opening);
  }
  await phone.getByRole('button', { name: 'English' }).click();
});

test('continuing without a choice says so, and closing beside the list gives nothing', async () => {
  const list = await open('Reasons');
  await list.getByText('Continue').click();
  await list.getByText('Choose one first.').waitFor();
  await phone.mouse.click(195, 20);
  assert.equal(await answer(), undefined);
});

test('a visit is chosen before going on, and a patient can be told from others of the same name', async () => {
  const list = await open('Appointments');
  const next = list.getByRole('button', { name: 'Continue' });
  assert.equal(await next.isDisabled(), true);
  await list.getByText('02 May 1984').waitFor();
  await list.getByText('Appointment no. 7001').click();
  await next.click();
  assert.deepEqual(await answer(), {
    appointment: ahmad!.appointments![0],
    patientInfo: ahmad!.patientInfo,
  });
});

test('the device id is copied, and a phone that refuses does not say that it was', async () => {
  const list = await open('Device id');
  const id = await list.locator('.soft').textContent();
  await list.getByText('Copy device ID').click();
  await phone.getByText('Copied to the clipboard').waitFor();
  assert.equal(await phone.evaluate(() => navigator.clipboard.readText()), id);
  assert.equal(await answer(), undefined);

  await phone.evaluate(() => {
    navigator.clipboard.writeText = () => Promise.reject(new Error('refused'));
  });
  await (await open('Device id')).getByText('Copy device ID').click();
  await phone.getByText('Something went wrong. Please try again.').waitFor();
});

test('a list says what is chosen now, is worked with the keyboard, and gives the choice back', async () => {
  const list = await open('A reason that can be taken back');
  const rows = list.getByRole('listitem').getByRole('button');
  assert.equal(await list.locator('[aria-current=true]').innerText(), 'Ordered by mistake');
  assert.equal(await list.getByLabel('Search').count(), 0);
  await rows.last().focus();
  await phone.keyboard.press('Enter');
  assert.deepEqual(await answer(), REASONS[2]);

  await open('A reason that can be taken back');
  await rows.first().click();
  assert.equal(await answer(), null);
  // The way back to the keyboard's place.
  assert.match(await phone.locator(':focus').first().innerText(), /A reason that can be taken back/);
});

test('a swipe down takes a list away, but not while the finger scrolls or thinks better of it', async () => {
  const list = await open('Three hundred rows');
  await swipe(300, 340);
  await list.locator('.rows').evaluate((rows) => (rows.scrollTop = 2000));
  await swipe(300, 500);
  await list.getByRole('button', { name: 'Close' }).click();
  assert.equal(await answer(), undefined);

  await open('Three hundred rows');
  await list.getByText('Patient 9', { exact: true }).click({ trial: true });
  await swipe(300, 500);
  assert.equal(await answer(), undefined);
});

/** Draws a finger over the screen, from one height to another. */
async function swipe(from: number, to: number): Promise<void> {
  const chrome = await phone.context().newCDPSession(phone);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    chrome.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
  await touch('touchStart', from);
  for (let step = 1; step <= 5; step++) await touch('touchMove', from + ((to - from) * step) / 5);
  await touch('touchEnd');
}

/** Opens a piece from the list of the workbench. */
async function open(name: string): Promise<Locator> {
  await phone.getByRole('button', { name, exact: true }).click();
  return phone.locator('ion-modal');
}

/** What came back from the list that has just closed. */
async function answer(): Promise<unknown> {
  await phone.locator('ion-modal').waitFor({ state: 'detached' });
  const text = await phone.locator('page-opening-list pre').filter({ hasText: /./ }).textContent();
  return text === 'nothing' ? undefined : JSON.parse(text!);
}
