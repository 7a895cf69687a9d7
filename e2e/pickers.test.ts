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
  ['Patients, mark one', ['100231', '104410', 'Continue_single_pApp'], PATIENTS[2]],
  ['Forty patients, mark one', ['100539', 'Continue_single_pApp'], MANY_PATIENTS[39]],
  ['Patients, tap one', ['104410'], PATIENTS[2]],
  ['Patients across hospitals', ['100231', 'Continue_single_pApp'], ahmad],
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
  ['Force booking', ['force_book_continue_but_pApp'], 'FORCEAPPT'],
  ['Force booking', ['force_book_cancel_but_pApp'], ''],
  ['Print visit label', ['print_vst_yes_but_pApp'], 'Y'],
  ['Print patient label', ['print_pat_no_but_pApp'], 'N'],
  ['Order priority', ['urgent_fMore'], 'U'],
  ['Patient options', ['Edit_patient_fMore'], 'E'],
  ['Settled bill options', ['cancel_receipt_fMore'], 'CANCELRPT'],
  ['Diary actions', ['Force book'], 'FORCEBOOK'],
];

test('what staff choose comes back to the page that asked, in Arabic, too', async () => {
  await phone.getByRole('button', { name: 'العربية' }).click();
  const text = await textsOf(phone);
  for (const [opening, taps, result] of CHOICES) {
    const popover = await open(opening);
    for (const tap of taps) {
      await popover.getByText(text(tap as LabelKey) ?? tap, { exact: true }).click();
    }
    assert.deepEqual(await answer(), result, opening);
  }
  await phone.getByRole('button', { name: 'English' }).click();
});

test('continuing without a choice says so, and closing beside the list gives nothing', async () => {
  const popover = await open('Reasons');
  await popover.getByText('Continue').click();
  await popover.getByText('Choose one first.').waitFor();
  await phone.mouse.click(195, 830);
  assert.equal(await answer(), undefined);
});

test('a visit is chosen before going on, and a patient can be told from others of the same name', async () => {
  const popover = await open('Appointments');
  const next = popover.locator('ion-button').getByRole('button');
  assert.equal(await next.isDisabled(), true);
  await popover.getByText('02 May 1984').waitFor();
  await popover.getByText('Appointment no. 7001').click();
  await next.click();
  assert.deepEqual(await answer(), {
    appointment: ahmad!.appointments![0],
    patientInfo: ahmad!.patientInfo,
  });
});

test('the device id is copied, and a phone that refuses does not say that it was', async () => {
  const popover = await open('Device id');
  const id = await popover.locator('.device').filter({ hasText: /./ }).textContent();
  await popover.getByText('Copy device ID').click();
  await phone.getByText('Copied to the clipboard').waitFor();
  assert.equal(await phone.evaluate(() => navigator.clipboard.readText()), id);
  assert.equal(await answer(), undefined);

  await phone.evaluate(() => {
    navigator.clipboard.writeText = () => Promise.reject(new Error('refused'));
  });
  await (await open('Device id')).getByText('Copy device ID').click();
  await phone.getByText('Something went wrong. Please try again.').waitFor();
});

/** Opens a piece from the list of the workbench. */
async function open(name: string): Promise<Locator> {
  await phone.getByRole('button', { name, exact: true }).click();
  return phone.locator('ion-popover');
}

/** What came back from the popover that has just closed. */
async function answer(): Promise<unknown> {
  await phone.locator('ion-popover').waitFor({ state: 'detached' });
  const text = await phone.locator('page-opening-list pre').filter({ hasText: /./ }).textContent();
  return text === 'nothing' ? undefined : JSON.parse(text!);
}
