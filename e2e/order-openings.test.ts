import assert from 'node:assert/strict';
import { test } from 'node:test';
import en from '../src/assets/locale/en.json';
import { deskForTests } from './phone';

const desk = await deskForTests('workbench');
const { hospital } = desk;

test('work without a patient is placed from the picker, and becomes a task of the front desk', async () => {
  const phone = await desk.phone({ language: 'en' });
  await phone.getByRole('button', { name: 'Work without a patient' }).click();
  const picker = phone.locator('page-directivesModal');
  const directives = picker.locator('button.list-row');
  await directives.first().waitFor();
  assert.deepEqual(await directives.allTextContents(), ['Housekeeping']);
  await directives.first().click();
  await picker.getByRole('checkbox', { name: 'Fresh linen' }).check();

  // Going back would lose the choice.
  await picker.getByRole('button', { name: en.back_header }).click();
  await phone.getByRole('button', { name: en.stay_leave }).click();
  await picker.getByRole('button', { name: en.place_order_ro }).dblclick();
  await picker.waitFor({ state: 'detached' });
  const [order, ...further] = hospital.received('api/events/placeHisOrder');
  assert.equal(further.length, 0);
  assert.deepEqual([order!.body['patientId'], order!.body['encounterId']], [undefined, undefined]);
  const work = hospital.world.workflows.at(-1);
  assert.deepEqual(
    [work!.steps.map(({ team }) => team.teamName), work!.events[0]!.conceptCode, work!.patientId],
    [['Front desk'], 'HSK002', undefined],
  );
});

test('the directive cart sums up a prescription, and hands back what is left of the choice', async () => {
  const phone = await desk.phone({ language: 'en' });
  await phone.getByRole('button', { name: 'Directive cart' }).click();
  const cart = phone.locator('page-directiveCart');
  const medicine = cart.locator('app-order-row', { hasText: 'Paracetamol' });
  const summary = (await medicine.innerText()).replace(/\s/g, ' ');
  assert.match(summary, /1 tablet.*By mouth.*Three times a day.*5 Days.*After meals.*Huda Saleh/);
  await cart
    .locator('app-order-row', { hasText: 'Vitamin D' })
    .getByRole('button', { name: en.remove_ro })
    .click();
  await cart.getByRole('button', { name: en.place_order_ro }).click();
  const answer = JSON.parse(await phone.getByRole('status').filter({ hasText: '{' }).innerText());
  assert.deepEqual(
    answer.concepts.map(({ id }: { id: string }) => id),
    ['M1'],
  );
});
