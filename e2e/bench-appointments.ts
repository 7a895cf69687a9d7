import { SLOWER } from './bench-patients';
import type { Figure } from './figures';
import type { Desk } from './phone';
import { fillAppointments, signIn } from './staff';

const APPOINTMENTS = 200;

/** Opens a day of 200 appointments on a slow phone, and looks at those of one practitioner. */
export async function benchAppointments(desk: Desk): Promise<Figure[]> {
  fillAppointments(desk.hospital, APPOINTMENTS);
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const page = phone.locator('page-manageappointment');
  const rows = page.locator('button.appointment');
  await phone.getByRole('button', { name: 'Manage appointments' }).click();
  await page.locator('app-clinic-bar button').first().click();
  await phone.getByRole('button', { name: 'Choose clinic' }).click();
  const clinic = phone.locator('page-searchclinic').getByRole('button', { name: 'General medicine clinic' });
  await clinic.waitFor();
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const opened = Date.now();
  await clinic.click();
  await rows.nth(APPOINTMENTS).waitFor();
  const opening = Date.now() - opened;

  await page.getByRole('button', { name: 'All doctors' }).click();
  const practitioner = phone.locator('page-select-dr').getByRole('button', { name: 'Dr. Grace Mwangi' });
  await practitioner.waitFor();
  const chosen = Date.now();
  await practitioner.click();
  await rows.nth(APPOINTMENTS / 2).waitFor({ state: 'detached' });
  const narrowing = Date.now() - chosen;
  await phone.context().close();
  return [
    { what: `${APPOINTMENTS} appointments of a day shown`, value: opening, limit: 1500 },
    { what: `those of one practitioner among ${APPOINTMENTS}`, value: narrowing, limit: 1000 },
  ];
}
