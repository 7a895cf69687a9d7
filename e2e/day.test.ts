import assert from 'node:assert/strict';
import { test } from 'node:test';
import { KARIM } from '../practice/families';
import { standingOf } from '../practice/ledger/books';
import { deskForTests } from './phone';
import { signIn, textsOf } from './staff';

const desk = await deskForTests();
const { hospital } = desk;

/** How a patient stands, in whole units of the currency, after a check that nothing of their money is missing. */
function standing() {
  const { held, paidOnBills, refundable, unbilled } = standingOf(hospital.world.books, KARIM);
  assert.equal(held, paidOnBills + refundable, 'the books are uneven');
  return { unbilled: unbilled / 100, refundable: refundable / 100 };
}

test('a clerk goes from page to page for a day, and each patient has what they paid', async () => {
  const phone = await desk.phone({ moving: true });
  await signIn(phone);
  const text = await textsOf(phone);
  const tap = (name: string) => phone.getByRole('button', { name, exact: true }).click();
  const home = () => phone.getByRole('tab', { name: 'Actions' }).click();
  const find = async (label: string, key: string) => {
    await phone.getByRole('textbox', { name: label }).fill(key);
    await phone.keyboard.press('Enter');
  };
  const collect = () => phone.getByRole('checkbox', { name: 'I have collected the cash' }).check();

  await tap('Deposits');
  await find(text('patient_identifier_srh'), KARIM);
  await phone.getByLabel('Amount').fill('500');
  await collect();
  hospital.misbehave('/collectDeposit', { kind: 'garbage' });
  await tap('Take deposit');
  await phone.getByText(text('unclear_pay')).waitFor();
  await tap('Try again');
  await phone.getByText('Deposit taken').waitFor();
  assert.deepEqual(standing(), { unbilled: 300, refundable: 600 });
  await home();

  await tap('Bills and receipts');
  await find(text('patient_identifier_srh'), KARIM);
  await tap('Agree');
  await tap('Continue');
  await phone.getByRole('button', { name: 'Settle bill' }).dblclick();
  const billNo = await phone.getByText(/^OP\/\d+$/).innerText();
  assert.deepEqual(standing(), { unbilled: 0, refundable: 300 });
  await home();

  await tap('Cancel bill');
  await find('Bill', billNo);
  await phone.locator('page-opbillcancel ion-footer').getByRole('button', { name: 'Cancel bill' }).click();
  await phone.getByRole('radio', { name: 'Wrong amount' }).click();
  await phone.locator('page-pickappointment').getByRole('button', { name: 'Continue' }).click();
  const outcome = phone.locator('app-given-back', { hasText: 'is cancelled.' });
  await outcome.getByText(/Deposit that is free again\s+QAR\s300\.00/).waitFor();
  assert.deepEqual(standing(), { unbilled: 300, refundable: 600 });
  await home();

  await tap('Refunds');
  await find(text('patient_identifier_srh'), KARIM);
  await phone.getByRole('radio', { name: '500.00' }).click();
  await tap('Refund');
  await phone.getByText('Refund number').waitFor();
  assert.deepEqual(standing(), { unbilled: 300, refundable: 100 });
  await home();
  await phone.locator('page-home-page').getByRole('button', { name: 'Refunds' }).click({ trial: true });
});

test("the tab's own button leads to the tiles from any step of a page, and asks before work is lost", async () => {
  const phone = await desk.phone({ moving: true });
  await signIn(phone);
  const tap = (name: string | RegExp) => phone.getByRole('button', { name }).click();
  await tap(/^Register visit$/);
  await phone.getByLabel('Patient or appointment').fill('7001228');
  await phone.keyboard.press('Enter');
  const lists = phone.locator('ion-modal');
  await lists.getByRole('button', { name: 'Skin clinic' }).click();
  for (const title of ['practitioner', 'service', 'visit type']) {
    await lists.getByText(`Choose ${title}`).waitFor();
    await lists.locator('button.list-row').first().click();
  }
  await lists.waitFor({ state: 'detached' });
  await tap('Continue');
  await phone.getByText('I have collected the cash').waitFor();
  await phone.getByRole('tab', { name: 'Actions' }).click();
  await tap('Discard');
  await phone.locator('page-visit-register').waitFor({ state: 'detached' });
  await phone.locator('page-home-page').getByRole('button', { name: 'Deposits' }).click({ trial: true });
});
