import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { LabelKey } from '../src/core/texts/labels';
import { deskForTests } from './phone';
import { pressBack, signIn, textsOf } from './staff';

const desk = await deskForTests();

test('a clerk without a touch screen takes a deposit, and always knows where they are', async () => {
  const phone = await desk.phone();
  await signIn(phone);
  const text = await textsOf(phone);
  /** What has the focus, whatever it is drawn by. */
  const place = () =>
    phone.evaluate<string>(`(() => {
      let at = document.activeElement;
      while (at.shadowRoot?.activeElement) at = at.shadowRoot.activeElement;
      const host = at.getRootNode().host ?? at;
      return at === document.body ? 'nowhere' : (host.labels?.[0] ?? host).innerText.trim();
    })()`);
  /** Goes on with the tab key to what reads so. */
  const reach = async (text: string) => {
    const seen: string[] = [];
    while (!seen.at(-1)?.startsWith(text)) {
      assert.ok(seen.length < 40, `${text} was not reached, but ${seen.join(' | ')}`);
      await phone.keyboard.press('Tab');
      seen.push(await place());
    }
  };

  await reach('Preferences');
  await phone.keyboard.press('Enter');
  await phone.getByRole('heading', { name: 'Your work' }).waitFor();
  await reach('Actions');
  await phone.keyboard.press('Enter');

  await reach('Deposits');
  await phone.keyboard.press('Enter');
  await phone.getByLabel(text('patient_identifier_srh')).and(phone.locator(':focus')).waitFor();
  await phone.keyboard.type('7001207');
  await phone.keyboard.press('Enter');
  await phone.getByLabel('Amount').and(phone.locator(':focus')).waitFor();
  await phone.keyboard.type('250');
  await reach('I have collected the cash');
  await phone.keyboard.press('Space');
  await reach('Take deposit');
  await phone.keyboard.press('Enter');
  await phone.locator(':focus', { hasText: 'Deposit taken' }).waitFor();
  await reach('Next patient');
  await phone.keyboard.press('Enter');
  await phone.getByLabel(text('patient_identifier_srh')).and(phone.locator(':focus')).waitFor();
});

test('the cursor stands where a clerk goes on, and never nowhere', async () => {
  const phone = await desk.phone({ moving: true });
  await signIn(phone);
  const text = await textsOf(phone);
  const tap = (name: string) =>
    phone.getByRole('button', { name, exact: true }).filter({ visible: true }).first().click();
  const writesIn = (label: LabelKey) =>
    phone.getByLabel(text(label), { exact: true }).and(phone.locator(':focus')).waitFor();
  const bill = phone.locator('app-bill-list:visible .list-row').first();

  await tap('Register patient');
  await phone.getByLabel('First name').and(phone.locator(':focus')).waitFor();
  await phone.getByRole('tab').first().click();

  await tap('Bills and receipts');
  await writesIn('patient_identifier_srh');
  await phone.keyboard.type('7001207');
  await phone.keyboard.press('Enter');
  await bill.click();
  await phone.locator('app-payment, .payable').filter({ visible: true }).first().waitFor();
  await pressBack(phone);
  await bill.waitFor();
  await phone.locator(':focus', { hasText: 'Bills and receipts' }).waitFor();

  await tap(text('other_patient_opBl'));
  await writesIn('patient_identifier_srh');
  await phone.keyboard.type('7001200');
  await phone.keyboard.press('Enter');
  await tap(text('deposit_yes_ask'));
  await tap(text('Discount_button_unbl_opBl'));
  await writesIn('percent_label_edit');
});
