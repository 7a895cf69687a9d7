import { slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { fillAppointments, signIn } from './staff';

const APPOINTMENTS = 200;

/** Opens a day of 200 appointments, and looks at those of one practitioner. */
export async function benchAppointments(desk: Desk): Promise<Figure[]> {
  fillAppointments(desk.hospital, APPOINTMENTS);
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const page = phone.locator('page-manageappointment');
  await phone.getByRole('button', { name: 'Manage appointments' }).click();
  await page.getByRole('button', { name: 'Choose clinic' }).click();
  await phone.locator('page-clinic-filter').getByRole('button', { name: 'Choose clinic' }).click();
  const clinic = phone.locator('page-searchclinic').getByRole('button', { name: 'General medicine clinic' });
  await clinic.waitFor();
  await slowDown(phone);
  const opening = await tapped(clinic, `shown('button.appointment') > ${APPOINTMENTS}`);

  await page.getByRole('button', { name: 'All practitioners' }).click();
  const practitioner = phone.locator('page-select-dr').getByRole('button', { name: 'Dr. Grace Mwangi' });
  const narrowing = await tapped(practitioner, `shown('button.appointment') < ${APPOINTMENTS / 2}`);
  return [
    { what: `${APPOINTMENTS} appointments of a day shown`, value: opening, limit: 3 },
    { what: `those of one practitioner among ${APPOINTMENTS}`, value: narrowing, limit: 1.6 },
  ];
}
