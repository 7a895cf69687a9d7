import type { Figure } from './figures';
import { SLOWER } from './bench-patients';
import type { Desk } from './phone';
import { fillQueue, signIn, textsOf } from './staff';

const VISITS = 200;

/** Opens a queue of 200 visits on a slow phone, searches it and groups it in another way. */
export async function benchQueue(desk: Desk): Promise<Figure[]> {
  fillQueue(desk.hospital, VISITS);
  const phone = await desk.phone({ language: 'en' });
  const text = await textsOf(phone);
  await signIn(phone);
  const rows = phone.locator('page-manage-queue button.visit');
  await phone.getByRole('button', { name: 'Manage queue' }).click();
  await phone.getByRole('button', { name: text('Choose_clinic_label_cFilter') }).click();
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const opened = Date.now();
  await phone.getByRole('button', { name: 'General medicine clinic' }).click();
  await rows.nth(VISITS).waitFor();
  const opening = Date.now() - opened;

  await phone.getByRole('button', { name: text('search_list'), exact: true }).click();
  await phone.getByRole('searchbox').waitFor();
  const searching = await phone.evaluate<number>(SLOWEST_LETTER);
  await phone.getByRole('button', { name: text('search_list'), exact: true }).click();

  await phone.getByRole('button', { name: text('title_qF') }).click();
  await phone.getByRole('radio', { name: text('practitioner_vReg') }).click();
  const applied = Date.now();
  await phone.getByRole('button', { name: text('apply_qF') }).click();
  await phone.getByRole('region', { name: 'Dr. Yusuf Darwish' }).waitFor();
  const grouping = Date.now() - applied;
  await phone.context().close();
  return [
    { what: `${VISITS} visits of a clinic shown`, value: opening, limit: 1500 },
    { what: `slowest letter of a search in ${VISITS} visits`, value: searching, limit: 200 },
    { what: `${VISITS} visits grouped anew`, value: grouping, limit: 1000 },
  ];
}

/** Runs on the phone: types a name and takes it away again, and gives the longest time until a letter shows. */
export const SLOWEST_LETTER = `(async () => {
  const field = document.querySelector('app-search-field input');
  const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
  let slowest = 0;
  for (const typed of ['h', 'ha', 'had', 'ha', 'h', '']) {
    await painted();
    const start = performance.now();
    field.value = typed;
    field.dispatchEvent(new Event('input'));
    await painted();
    slowest = Math.max(slowest, performance.now() - start);
  }
  return slowest;
})()`;
