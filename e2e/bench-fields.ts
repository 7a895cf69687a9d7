import type { Figure } from './figures';
import { Desk } from './phone';

/** How much slower than this machine a phone is taken to be. */
export const SLOWER = 4;
export const KEYS = '0123456789';

/** Opens a form of a hundred fields on a slow phone, and types into one of them. */
export async function benchFields(): Promise<Figure[]> {
  const desk = await Desk.open('workbench');
  const phone = await desk.phone();
  const entry = phone.getByRole('button', { name: 'A hundred fields' });
  await entry.waitFor();
  await phone.waitForTimeout(1000);
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });

  await phone.evaluate(watch(`document.querySelectorAll('page-many-fields app-picker-field').length === 14`));
  await entry.click();
  const field = phone.getByLabel('Policy 14', { exact: true });
  await field.focus();
  await phone.waitForTimeout(1000);
  for (const key of KEYS) {
    await phone.keyboard.press(key);
    await phone.waitForTimeout(100);
  }
  const [opening, ...keys] = await phone.evaluate<number[]>('times');
  if (keys.length !== KEYS.length || (await field.inputValue()) !== KEYS)
    throw new Error('Not all was typed.');
  await desk.close();
  return [
    { what: 'a form of 100 fields opens', value: opening!, limit: 1000 },
    { what: 'the slowest key among 100 fields', value: Math.max(...keys), limit: 50 },
  ];
}

/** Runs on the phone: notes how long a tap takes until all is there, and each key until it has been drawn. */
export const watch = (isThere: string) => `
  window.times = [];
  const drawn = (done) => requestAnimationFrame(() => setTimeout(done));
  const until = (there, done) => drawn(() => (there() ? done() : until(there, done)));
  const watch = (event, there) =>
    addEventListener(event, ({ timeStamp }) => until(there, () => times.push(performance.now() - timeStamp)), true);
  watch('click', () => ${isThere});
  watch('keydown', () => true);
`;
