import assert from 'node:assert/strict';
import { test } from 'node:test';
import { deskForTests } from './phone';

const desk = await deskForTests('workbench');

test('a refused form leads to its first wrong field, and judges anew when another field changes', async () => {
  const phone = await openFields();
  const saved = phone.getByLabel('Saved');
  const field = (name: string) => phone.getByLabel(name, { exact: true });
  const isActive = (name: string) => field(name).evaluate((input) => input === document.activeElement);

  await field('Paid 1').fill('80');
  await phone.getByRole('button', { name: 'Add a person' }).click();
  await field('Paid 15').fill('20');
  await phone.getByRole('button', { name: 'Save' }).click();
  assert.ok(await isActive('Name 15'));
  assert.equal(await phone.getByText('Please fill this in.').count(), 2);
  await field('Name 15').fill('Sara');
  await phone.keyboard.press('Enter');
  assert.ok(await isActive('Mobile 15'));
  await phone.getByRole('button', { name: 'Save' }).click();
  assert.ok(await isActive('Name 1'));
  await field('Name 1').fill('Noor');

  // The page takes no more than 100 and shows what it keeps; below that, what was paid becomes too much.
  await field('Due').fill('500');
  await phone.waitForFunction(
    (input) => (input as HTMLInputElement).value === '100.00',
    await field('Due').elementHandle(),
  );
  await field('Due').fill('50');
  await phone.getByRole('button', { name: 'Save' }).click();
  assert.ok(await isActive('Paid 1'));
  assert.equal(await saved.textContent(), '0');
  await field('Due').fill('80');
  await phone.getByRole('button', { name: 'Save' }).click();
  await saved.filter({ hasText: '1' }).waitFor();
});

test('the tab key leads to what is chosen of a few, and the arrow keys to the others', async () => {
  const phone = await openFields();
  const bar = phone.getByRole('radiogroup').first();
  const isChosen = (name: string) => bar.getByRole('radio', { name, checked: true }).waitFor();
  await bar.getByRole('radio', { name: 'Parent' }).click();
  await phone.keyboard.press('ArrowRight');
  await isChosen('Child');
  await phone.keyboard.press('ArrowDown');
  await isChosen('Parent');
  await phone.keyboard.press('ArrowLeft');
  await isChosen('Child');
  await phone.keyboard.press('Tab');
  assert.equal(await bar.locator(':focus').count(), 0);
});

async function openFields() {
  const phone = await desk.phone();
  await phone.getByRole('button', { name: 'A hundred fields' }).click();
  await phone.getByLabel('Due').waitFor();
  return phone;
}
