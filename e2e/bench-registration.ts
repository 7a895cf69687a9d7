import type { Figure } from './figures';
import { watch } from './bench-fields';
import type { Desk } from './phone';
import { signIn } from './staff';

const ROUNDS = 3;
const KEYS = 'Main street 12';

/** Opens the form for a new patient, fills in every field, and types into the last one. */
export async function benchRegistration(desk: Desk): Promise<Figure[]> {
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const tile = phone.getByRole('button', { name: 'Register patient' });
  await tile.waitFor();
  // By then, what the home page loads in the background has come.
  await phone.waitForTimeout(1000);
  await phone.evaluate(watch(`document.querySelectorAll('page-register input').length > 10`));
  const form = phone.locator('page-register');
  const openings: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    if (round) await phone.evaluate(`document.dispatchEvent(new Event('backbutton'))`);
    await form.waitFor({ state: 'detached' });
    await phone.evaluate('times = []');
    await tile.click();
    await phone.waitForFunction('times.length');
    openings.push(await phone.evaluate<number>('times[0]'));
  }
  for (const name of ['Not a citizen', 'Resident']) await form.getByRole('radio', { name }).click();
  const [mobile, ...texts] = [
    form.getByLabel('Mobile number'),
    ...(await form.locator('input[type=text]').all()),
  ];
  await mobile!.fill('55117788');
  for (const field of texts) await field.fill('Some text');
  const last = texts.at(-1)!;
  await last.fill('');
  const before = await phone.evaluate<number>('times.length');
  for (const key of KEYS) {
    await phone.keyboard.press(key === ' ' ? 'Space' : key);
    await phone.waitForTimeout(60);
  }
  const times = await phone.evaluate<number[]>('times');
  if ((await last.inputValue()) !== KEYS) throw new Error('Not all was typed.');
  await phone.context().close();
  return [
    { what: 'the form for a new patient opens', value: openings.sort((a, b) => a - b)[1]!, limit: 300 },
    {
      what: 'the slowest key in it, with every field filled',
      value: Math.max(...times.slice(before)),
      limit: 50,
    },
  ];
}
