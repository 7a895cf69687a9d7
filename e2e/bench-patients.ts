import { longestFrame, slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { signIn, textsOf } from './staff';

const ROWS = 500;
/** The page shows so many at first. */
const SHOWN = 100;

/** Finds 500 patients, and flicks through them to the end. */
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
  await slowDown(phone);
  const search = phone.getByRole('button', { name: text('search_srh') });
  const opening = await tapped(search, `shown('page-search-result button.list-row') >= ${SHOWN}`);
  const frame = await longestFrame(phone, -40_000);
  return [
    { what: `${ROWS} patients found, the first ${SHOWN} shown`, value: opening, limit: 3.3 },
    { what: `longest frame while scrolling through ${SHOWN} patients`, value: frame, limit: 0.22 },
  ];
}
