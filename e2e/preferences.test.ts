import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { LabelKey } from '../src/core/texts/labels';
import { deskForTests, type Language } from './phone';
import { PICTURE, pressBack, signIn, textsOf } from './staff';

const desk = await deskForTests();
const { hospital } = desk;

/** A clerk at their preferences. */
async function atPreferences(language: Language = 'en') {
  const phone = await desk.phone({ language });
  await signIn(phone);
  await phone.getByRole('tab').last().click();
  let text = await textsOf(phone);
  const page = phone.locator('page-sub-settings');
  const tap = (key: LabelKey) => phone.getByRole('button', { name: text(key), exact: true }).click();
  return {
    phone,
    page,
    tap,
    read: (key: LabelKey) => phone.getByText(text(key)).waitFor(),
    type: (key: LabelKey, typed: string) => phone.getByLabel(text(key), { exact: true }).fill(typed),
    speak: async (name: string) => {
      await phone.getByRole('radio', { name }).click();
      text = await textsOf(phone);
    },
    leave: async () => {
      await pressBack(phone);
      await page.waitFor({ state: 'detached' });
    },
    signOut: async () => {
      await phone
        .locator('page-preference')
        .getByRole('button', { name: text('sign_out_home') })
        .click();
      await phone.locator('page-sign-in').waitFor();
    },
  };
}

test('what a clerk sets is so at once, and still so after they sign in again', async () => {
  const { phone, page, tap, read, type, speak, leave, signOut } = await atPreferences();
  const { staff } = hospital.world;

  await tap('change_pin_pref');
  await type('old_pin_sS', '1111');
  await type('new_pin_sign', '9753');
  await type('pin_again_sign', '975');
  await tap('change_pin_pref');
  await read('pin_should_be_4_rP');
  await tap('Error_ok_buton_resErr');
  await type('pin_again_sign', '9753');
  await tap('change_pin_pref');
  await phone.getByText('The current PIN is wrong.').waitFor();
  await tap('Error_ok_buton_resErr');
  await type('old_pin_sS', '2468');
  // The same change goes out again after its answer got lost.
  hospital.misbehave('/changepin', { kind: 'garbage' });
  await tap('change_pin_pref');
  await read('unclear_pay');
  assert.equal(await phone.getByLabel('New PIN', { exact: true }).isEditable(), false);
  await pressBack(phone);
  await read('leave_unclear_pin_sS');
  await tap('stay_leave');
  await tap('try_again_list');
  await page.waitFor({ state: 'detached' });
  await read('pin_change_success_sS');
  assert.equal(staff[0]!.pin, '9753');

  await tap('photo_pref');
  assert.equal(await page.getByText('Remove image').count(), 0);
  const chooser = phone.waitForEvent('filechooser');
  await tap('Gallery_update_photo_pAt');
  await (await chooser).setFiles(PICTURE);
  await read('photo_upload_success_sS');
  const { photoUrl } = staff[0]!;
  await page.locator(`img[src="${photoUrl}"]`).waitFor();
  await leave();

  await tap('terminal_pref');
  await type('terminal_id_sS', ' T-7 ');
  await tap('save_sS');
  await read('no_transaction_sS');
  await type('terminal_id_sS', 'T-8');
  await pressBack(phone);
  await tap('discard_leave');
  await page.waitFor({ state: 'detached' });

  await tap('start_tab_pref');
  await phone.getByRole('radio', { name: 'Preferences' }).click();
  await leave();
  await tap('reset_catalogue_pref');
  await tap('do_you_want_reset_pk_alrt_yes_pref');
  await phone.getByText('successfully reset').waitFor();
  await tap('Error_ok_buton_resErr');
  await speak('العربية');
  await read('reset_catalogue_pref');
  assert.equal(await phone.locator('html').getAttribute('dir'), 'rtl');

  await signOut();
  await phone.locator(`page-sign-in img[src="${photoUrl}"]`).waitFor();
  await type('pin_sign', '9753');
  await phone.getByRole('tab', { name: 'تفضيلات', selected: true }).waitFor();
  await phone.locator(`page-preference img[src="${photoUrl}"]`).waitFor();
  await tap('terminal_pref');
  assert.equal(await page.getByRole('textbox').inputValue(), 'T-7');
  await leave();

  await tap('photo_pref');
  hospital.misbehave('/photo', { kind: 'refuse', message: 'Not today.' });
  await tap('remove_photo_sS');
  await phone.getByText('Not today.').waitFor();
  await tap('Error_ok_buton_resErr');
  assert.equal(staff[0]!.photoUrl, photoUrl);
  await tap('remove_photo_sS');
  await page.locator('img[src="assets/img/user.png"]').waitFor();
  assert.equal(staff[0]!.photoUrl, undefined);
});

test('a clerk finds a forgotten card transaction and cancels it for the right amount', async () => {
  const { phone, page, tap, read, type } = await atPreferences();
  const entry = page.getByText('Amount: 75.5 (7041)');
  await tap('terminal_pref');
  assert.equal(hospital.received('/getOpenTransactions').length, 0, 'no terminal, no question');
  await type('terminal_id_sS', 'POS1');
  await tap('save_sS');
  await entry.waitFor();

  hospital.misbehave('/cancelTransaction', { kind: 'refuse', message: 'The terminal is off.' });
  await tap('cancel_transaction_sS');
  await phone.getByText('The terminal is off.').waitFor();
  await tap('Error_ok_buton_resErr');
  await entry.waitFor();

  // Nothing of one terminal may be cancelled with the id of another.
  let answer = () => {};
  hospital.misbehave('/getOpenTransactions', {
    kind: 'held',
    until: new Promise<void>((done) => (answer = done)),
  });
  await type('terminal_id_sS', 'POS2');
  await tap('save_sS');
  await entry.waitFor({ state: 'detached' });
  answer();
  await read('no_transaction_sS');

  await type('terminal_id_sS', 'POS1');
  await tap('save_sS');
  await tap('cancel_transaction_sS');
  await read('no_transaction_sS');
  assert.deepEqual(hospital.received('/cancelTransaction').at(-1)!.body, {
    transactionId: 7041,
    paymentAmount: 75.5,
    initiatedSource: 'POS1',
    locale: 'en',
  });
  assert.equal(hospital.world.cardPayments[0]!.state, 'cancelled');
});

test('what was open before speaks the new language, too', async () => {
  const { phone, speak } = await atPreferences();
  const diary = phone.getByRole('tab').nth(1);
  await diary.click();
  await phone.getByRole('radio', { name: 'Times', exact: true }).waitFor();
  await phone.getByRole('tab').last().click();
  await speak('العربية');
  await diary.click();
  const text = await textsOf(phone);
  await phone.getByRole('tab', { name: 'المواعيد', selected: true }).waitFor();
  await phone.getByRole('radio', { name: text('times_mApptN'), exact: true }).waitFor();
  await phone.getByRole('button', { name: text('begin_mApptN'), exact: true }).waitFor();
});
