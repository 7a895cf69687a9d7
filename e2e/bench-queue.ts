import { slowDown, slowestLetter, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { fillQueue, signIn, textsOf } from './staff';

const VISITS = 200;

/** Opens a queue of 200 visits, searches it and groups it in another way. */
export async function benchQueue(desk: Desk): Promise<Figure[]> {
  fillQueue(desk.hospital, VISITS);
  const phone = await desk.phone({ language: 'en' });
  const text = await textsOf(phone);
  await signIn(phone);
  await phone.getByRole('button', { name: 'Manage queue' }).click();
  await phone
    .locator('page-clinic-filter')
    .getByRole('button', { name: text('Choose_clinic_label_cFilter') })
    .click();
  const clinic = phone.getByRole('button', { name: 'General medicine clinic' });
  await clinic.waitFor();
  await slowDown(phone);
  const opening = await tapped(clinic, `shown('page-manage-queue button.visit') > ${VISITS}`);

  const search = phone.getByRole('button', { name: text('search_list'), exact: true });
  await search.click();
  const searching = await slowestLetter(phone.getByRole('searchbox'));
  await search.click();

  await phone.getByRole('button', { name: text('title_qF') }).click();
  await phone.getByRole('radio', { name: text('practitioner_vReg') }).click();
  const apply = phone.getByRole('button', { name: text('apply_qF') });
  const grouping = await tapped(apply, `shown('page-manage-queue [aria-label="Dr. Yusuf Darwish"]')`);
  return [
    { what: `${VISITS} visits of a clinic shown`, value: opening, limit: 2.3 },
    { what: `slowest letter of a search in ${VISITS} visits`, value: searching, limit: 0.95 },
    { what: `${VISITS} visits grouped anew`, value: grouping, limit: 2.4 },
  ];
}
