import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import type { LabelKey } from '../src/core/texts/labels';
import { deskForTests, type Language } from './phone';
import { signIn, textsOf } from './staff';

const desk = await deskForTests();
const { hospital } = desk;

const KARIM = '7001200';

/** Notes what is sent to the printer. */
const PRINTER = `
  window.printed = [];
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes)
      for (const node of addedNodes) if (node.localName === 'iframe') window.printed.push(node.title);
  }).observe(document, { childList: true, subtree: true });
`;

/** A clerk on the bill page, and what they do there. */
async function clerk(language: Language = 'en') {
  const phone = await desk.phone({ language, before: PRINTER });
  await signIn(phone);
  const text = await textsOf(phone);
  const tile = language === 'ar' ? 'الفواتير والإيصالات' : 'Bills and receipts';
  await phone.getByRole('button', { name: tile }).click();
  const shown = phone.locator('page-opbill');
  const tap = (key: LabelKey, within: Locator = phone.locator('body')) =>
    within.getByRole('button', { name: text(key), exact: true }).click();
  const choose = (key: LabelKey) => phone.getByRole('radio', { name: text(key), exact: true }).click();
  return {
    phone,
    text,
    tap,
    choose,
    shown,
    fill: (key: LabelKey, value: string) => phone.getByLabel(text(key), { exact: true }).fill(value),
    /** Opens a patient's bills. */
    find: async (patientId: string) => {
      const key = phone.getByLabel(text('patient_identifier_srh'));
      await key.fill(patientId);
      await key.press('Enter');
    },
    tab: (name: 'UNBILLED' | 'UNSETTLED' | 'BILLED') => choose(`tab_${name}_opBl`),
    /** Takes the first reason of the list that is asked. */
    giveReason: async () => {
      const reasons = phone.locator('ion-popover');
      await reasons.getByRole('radio').first().click();
      await reasons.getByRole('button').last().click();
      await reasons.waitFor({ state: 'detached' });
    },
    payable: (amount: string) => shown.locator('ion-footer:visible', { hasText: amount }).waitFor(),
    bills: () => shown.locator('app-bill-list:visible .row'),
    printed: () => phone.evaluate<string[]>('printed'),
  };
}

const settled = () => hospital.received('/settleBill').map(({ body }) => body);

for (const language of ['en', 'ar'] as const) {
  test(`a clerk bills orders of two kinds (${language}): a discount on a group, a deposit, cash and card`, async () => {
    const { phone, text, tap, choose, fill, find, tab, giveReason, payable, shown, bills, printed } =
      await clerk(language);
    await find(KARIM);
    await phone.getByRole('button', { name: 'Agree', exact: true }).click();
    await payable('200.00');

    await tap('Discount_button_unbl_opBl');
    await tap('by_group_editPop');
    await phone.getByLabel(text('Enter_discount_per')).first().fill('10');
    await phone.locator('page-applydiscountmodal', { hasText: '190.00' }).waitFor();
    await tap('Apply_seg_but');
    await giveReason();
    await payable('190.00');

    await tap('continue_opBl');
    await choose('Multiple_mode_of_payment_label_unset_opBl');
    await fill('Cash_collected_from_patient_opBl', '100');
    await fill('card_digits_pay', '0042');
    await fill('approval_number_pay', '4711');
    await tap('Complete_button_unset_opBl');
    await tap('Print_bill_cum_unset_opBl');

    const [sent] = settled();
    assert.equal(sent?.['discAmount'], '10.00');
    assert.equal(sent?.['depositAdjAmount'], '100.00');
    const parts = sent?.['settlements'] as { settlementType: string; settlementAmount: string }[];
    assert.deepEqual(
      parts.map((part) => `${part.settlementType} ${part.settlementAmount}`),
      ['CA 100.00', 'CR 90.00'],
    );
    const billNo = hospital.world.books.bills.at(-1)!.billNo;
    assert.deepEqual(await printed(), [billNo]);
    await tab('BILLED');
    await bills().filter({ hasText: billNo }).waitFor();
    await tab('UNBILLED');
    await shown.getByText(text('No_unbilled_services_found_unset_opBl')).waitFor();
  });
}
