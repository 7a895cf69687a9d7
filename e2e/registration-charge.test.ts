import assert from 'node:assert/strict';
import { test } from 'node:test';
import { deskForTests } from './phone';

const desk = await deskForTests('workbench');
const { hospital } = desk;

test('a registration is paid on a page of its own, and tells only of the way in which it was paid', async () => {
  const phone = await desk.phone();
  await phone.getByRole('button', { name: 'Registration charge', exact: true }).click();
  await phone.getByText('QAR 150.00').waitFor();
  await phone.getByRole('radio', { name: 'Card' }).click();
  await phone.locator('ion-alert input').fill('T7');
  hospital.world.customersPay = false;
  await phone.getByRole('button', { name: 'Save' }).click();
  await phone.getByText('POS1').waitFor();
  await phone.getByRole('radio', { name: 'Cash' }).click();
  await phone.getByRole('button', { name: 'End the other payment' }).click();
  await phone.getByRole('checkbox').check();
  await phone.getByRole('button', { name: 'Register patient' }).dblclick();
  await phone.locator('page-register-result', { hasText: 'Salma Darwish' }).waitFor();

  const [created, ...more] = hospital.received('/create');
  assert.equal(more.length, 0);
  assert.equal(created?.body['chargeIndicator'], 'Y');
  assert.equal('card' in created.body, false);
  assert.equal(hospital.world.cardPayments.at(-1)?.state, 'cancelled');
});
