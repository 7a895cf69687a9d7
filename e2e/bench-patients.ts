import type { Figure } from './figures';
import type { Desk } from './phone';
import { signIn, textsOf } from './staff';

const ROWS = 500;
/** The page shows so many at first. */
const SHOWN = 100;
/** How much slower than this machine a phone is taken to be. */
export const SLOWER = 4;

/** Finds 500 patients on a slow phone, and flicks through them to the end. */
export async function benchPatients(desk: Desk): Promise<Figure[]> {
  const { world } = desk.hospital;
  const known = world.patients;
  world.patients = Array.from({ length: ROWS }, (_, index) => ({
    ...known[index % known.length]!,
    patientId: String(9000000 + index),
    mobile: '50005000',
  }));
  const phone = await desk.phone({ language: 'en' });
  const text = await textsOf(phone);
  await signIn(phone);
  await phone.getByRole('button', { name: 'Find patient' }).click();
  await phone.getByLabel(text('mobile_number_srh'), { exact: true }).fill('50005000');
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const opened = Date.now();
  await phone.getByRole('button', { name: text('search_srh') }).click();
  await phone
    .locator('page-search-result button.list-row')
    .nth(SHOWN - 1)
    .waitFor();
  const opening = Date.now() - opened;
  await phone.waitForTimeout(1000);
  const frames = phone.evaluate<number>(LONGEST_FRAME);
  await chrome.send('Input.synthesizeScrollGesture', { x: 200, y: 600, yDistance: -40_000, speed: 8000 });
  await phone.evaluate(() => window.dispatchEvent(new Event('bench-end')));
  return [
    { what: `${ROWS} patients found, the first ${SHOWN} shown`, value: opening, limit: 2500 },
    { what: `longest frame while scrolling through ${SHOWN} patients`, value: await frames, limit: 50 },
  ];
}

/** Runs on the phone: gives the longest time between two frames until the bench says that it has ended. */
export const LONGEST_FRAME = `new Promise((resolve) => {
  let longest = 0, last = performance.now(), ended = false;
  addEventListener('bench-end', () => (ended = true), { once: true });
  requestAnimationFrame(function frame(now) {
    longest = Math.max(longest, now - last);
    last = now;
    if (ended) resolve(Math.round(longest));
    else requestAnimationFrame(frame);
  });
})`;
