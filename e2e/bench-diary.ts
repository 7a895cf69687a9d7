import { slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { fillAppointments, signIn } from './staff';

const PRACTITIONERS = 25;
const ENTRIES = 300;

/** Opens the diary of a large clinic, and goes from one practitioner's day to another's. */
export async function benchDiary(desk: Desk): Promise<Figure[]> {
  const { practitioners } = desk.hospital.world;
  const known = practitioners.find(({ works }) => works['GENM1'])!;
  const here = practitioners.filter(({ works }) => works['GENM1']).length;
  for (let number = here; number < PRACTITIONERS; number++) {
    const name = { en: `Dr. Number ${number}`, ar: `د. رقم ${number}` };
    practitioners.push({ ...known, practitionerId: `B${number}`, name });
  }
  fillAppointments(desk.hospital, ENTRIES);
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const page = phone.locator('page-manage-appointment-new');
  const strip = page.locator('app-practitioner-strip');
  await phone.getByRole('tab', { name: 'Diary' }).click();
  await page.getByRole('button', { name: 'Choose clinic' }).click();
  await phone.locator('page-clinic-filter').getByRole('button', { name: 'Choose clinic' }).click();
  const clinic = phone.locator('page-searchclinic').getByRole('button', { name: 'General medicine clinic' });
  await clinic.waitFor();
  await slowDown(phone);
  const opening = await tapped(clinic, `shown('app-practitioner-strip button') >= ${PRACTITIONERS}`);

  await strip.getByRole('button', { name: 'Dr. Number 7' }).click();
  await page.locator('app-diary-card').first().waitFor();
  await strip.getByRole('button').click();
  const other = strip.getByRole('button', { name: 'Dr. Yusuf Darwish' });
  const changing = await tapped(other, `shown('app-diary-card') > ${ENTRIES / PRACTITIONERS}`);
  return [
    {
      what: `the diary of ${PRACTITIONERS} practitioners and ${ENTRIES} patients`,
      value: opening,
      limit: 4,
    },
    { what: "another practitioner's day in it", value: changing, limit: 1.2 },
  ];
}
