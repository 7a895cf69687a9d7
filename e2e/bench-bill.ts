import { middleOf, type Figure } from './figures';
import { LONGEST_FRAME } from './bench-patients';
import type { Desk } from './phone';
import { signIn, textsOf } from './staff';

const SERVICES = 300;
/** How much slower than this machine a phone is taken to be. */
const SLOWER = 4;
/** Each makes another discount. */
const KEYS = ['1', '2', 'Backspace', '5', 'Backspace', '8'];

/** Opens a bill of 300 services on a slow phone, flicks through it, and types a discount. */
export async function benchBill(desk: Desk): Promise<Figure[]> {
  const { charges } = desk.hospital.world.books;
  const known = charges.filter(({ patientId, bill }) => patientId === '7001200' && !bill);
  for (let line = known.length; line < SERVICES; line++)
    charges.push({ ...known[line % known.length]!, orderLine: `${line + 1}` });

  const phone = await desk.phone({ language: 'en' });
  const text = await textsOf(phone);
  await signIn(phone);
  await phone.getByRole('button', { name: 'Bills and receipts' }).click();
  const key = phone.getByLabel(text('patient_identifier_srh'));
  await key.fill('7001200');
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });

  const opened = Date.now();
  await key.press('Enter');
  await phone.getByRole('button', { name: 'Disagree', exact: true }).waitFor();
  const opening = Date.now() - opened;
  await phone.getByRole('button', { name: 'Disagree', exact: true }).click();
  await phone.waitForTimeout(1000);
  const frames = phone.evaluate<number>(LONGEST_FRAME);
  await chrome.send('Input.synthesizeScrollGesture', { x: 200, y: 500, yDistance: -20_000, speed: 8000 });
  await phone.evaluate(() => window.dispatchEvent(new Event('bench-end')));
  const scrolling = await frames;

  await phone.getByRole('button', { name: text('Discount_button_unbl_opBl'), exact: true }).click();
  await phone.getByRole('button', { name: text('by_service_editPop') }).click();
  await phone.locator('page-applydiscountmodal button.line').first().click();
  await phone.getByLabel(text('Enter_value_amt'), { exact: true }).focus();
  await phone.waitForTimeout(1000);
  await phone.evaluate(WATCH);
  for (const digit of KEYS) {
    await phone.keyboard.press(digit);
    await phone.waitForTimeout(200);
  }
  const keys = await phone.evaluate<number[]>('times');
  if (keys.length !== KEYS.length) throw new Error('Not every key changed the total.');
  await phone.context().close();
  return [
    { what: `a bill of ${SERVICES} services opens`, value: opening, limit: 2500 },
    { what: `longest frame while scrolling through ${SERVICES} services`, value: scrolling, limit: 50 },
    { what: 'a key of a discount until the total follows', value: middleOf(keys), limit: 50 },
  ];
}

/** Runs on the phone: notes how long each key takes until the total that it makes has been drawn. */
const WATCH = `
  window.times = [];
  const total = document.querySelector('page-applydiscountmodal app-payable strong');
  const drawn = (done) => requestAnimationFrame(() => setTimeout(done));
  const until = (there, done) => drawn(() => (there() ? done() : until(there, done)));
  addEventListener('keydown', ({ timeStamp }) => {
    const before = total.textContent;
    until(() => total.textContent !== before, () => times.push(performance.now() - timeStamp));
  }, true);
`;
