import type { Figure } from './figures';
import { LONGEST_FRAME, SLOWER } from './bench-patients';
import type { Desk } from './phone';
import { signIn } from './staff';

const COUNT = 40;

/** Opens the free days of a clinic with 40 practitioners on a slow phone, and flicks through them to the end. */
export async function benchAvailability(desk: Desk): Promise<Figure[]> {
  const { world } = desk.hospital;
  const known = world.practitioners.find(({ works }) => works['GENM1'])!;
  for (let number = 0; world.practitioners.filter(({ works }) => works['GENM1']).length < COUNT; number++) {
    world.practitioners.push({ ...known, practitionerId: `B${number}` });
  }
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  await phone.getByRole('button', { name: 'Book appointment' }).click();
  const clinic = phone.getByRole('button', { name: 'General medicine clinic' });
  await clinic.waitFor();
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const opened = Date.now();
  await clinic.click();
  await phone
    .locator('app-availability-grid section')
    .nth(COUNT - 1)
    .waitFor({ state: 'attached' });
  const opening = Date.now() - opened;
  await phone.waitForTimeout(1000);
  const frames = phone.evaluate<number>(LONGEST_FRAME);
  await chrome.send('Input.synthesizeScrollGesture', { x: 200, y: 700, yDistance: -4000, speed: 8000 });
  await phone.evaluate(() => window.dispatchEvent(new Event('bench-end')));
  const longest = await frames;
  await phone.context().close();
  return [
    { what: `${COUNT} practitioners by eight days shown`, value: opening, limit: 1500 },
    { what: 'longest frame while scrolling through them', value: longest, limit: 50 },
  ];
}
