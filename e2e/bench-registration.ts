import { middleOf, slowDown, tapped, typed, type Figure } from './figures';
import type { Desk } from './phone';
import { pressBack, signIn } from './staff';

const ROUNDS = 3;
const KEYS = [...'Main', 'Space', ...'street', 'Space', ...'12'];

/** Opens the form for a new patient, fills in every field, and types into the last one. */
export async function benchRegistration(desk: Desk): Promise<Figure[]> {
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const tile = phone.getByRole('button', { name: 'Register patient' });
  await slowDown(phone);
  const form = phone.locator('page-register');
  const openings: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    if (round) await pressBack(phone);
    await form.waitFor({ state: 'detached' });
    openings.push(await tapped(tile, `shown('page-register input') > 10`));
  }
  for (const name of ['Not a citizen', 'Resident']) await form.getByRole('radio', { name }).click();
  await form.getByLabel('Mobile number').fill('55117788');
  const texts = await form.locator('input[type=text]').all();
  for (const field of texts) await field.fill('Some text');
  const last = texts.at(-1)!;
  await last.fill('');
  const keys = await typed(last, KEYS);
  if ((await last.inputValue()) !== 'Main street 12') throw new Error('Not all was typed.');
  return [
    { what: 'the form for a new patient opens', value: middleOf(openings), limit: 1.3 },
    { what: 'the slowest key in it, with every field filled', value: Math.max(...keys), limit: 0.21 },
  ];
}
