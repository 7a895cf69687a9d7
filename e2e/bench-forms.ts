import { KEYS, SLOWER, watch } from './bench-fields';
import { middleOf, type Figure } from './figures';
import { Desk } from './phone';

const ROUNDS = 3;

/** Opens a clinical form as long as the longest on a slow phone, and types a measurement into it. */
export async function benchForms(): Promise<Figure[]> {
  const desk = await Desk.open('workbench');
  const rounds: number[][] = [];
  for (let round = 0; round < ROUNDS; round++) rounds.push(await fillLongForm(desk));
  await desk.close();
  return [
    {
      what: 'a form of 150 sections opens',
      value: middleOf(rounds.map(([opening]) => opening!)),
      limit: 300,
    },
    {
      what: 'the slowest key in it',
      value: middleOf(rounds.map(([, ...keys]) => Math.max(...keys))),
      limit: 50,
    },
  ];
}

/** How long the opening took, and each key. */
export async function fillLongForm(desk: Desk): Promise<number[]> {
  const phone = await desk.phone();
  const entry = phone.getByRole('button', { name: 'A form of 150 sections' });
  await entry.waitFor();
  // The page's code is on the phone, as after the first form of a shift.
  await phone.getByRole('button', { name: 'Pain', exact: true }).click();
  await phone.getByRole('button', { name: 'Close' }).click();
  await phone.locator('page-clinical-forms').waitFor({ state: 'detached' });
  await phone.waitForTimeout(1000);
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });

  await phone.evaluate(
    watch(`document.querySelectorAll('page-clinical-forms app-section-block').length === 13`),
  );
  await entry.click();
  const field = phone.getByLabel('Question 1.9');
  await field.focus();
  await phone.waitForTimeout(1000);
  for (const key of KEYS) {
    await phone.keyboard.press(key);
    await phone.waitForTimeout(100);
  }
  const times = await phone.evaluate<number[]>('times');
  const isThere = await field.evaluate((input) => input === document.activeElement);
  if (times.length !== KEYS.length + 1 || !isThere || (await field.inputValue()) !== KEYS)
    throw new Error('Not all was typed.');
  await phone.context().close();
  return times;
}
