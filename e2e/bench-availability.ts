import { longestFrame, slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { signIn } from './staff';

const COUNT = 40;

/** Opens the free days of a clinic with 40 practitioners, and flicks through them to the end. */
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
  await slowDown(phone);
  const opening = await tapped(clinic, `shown('app-availability-grid section') >= ${COUNT}`);
  const frame = await longestFrame(phone, -4000);
  return [
    { what: `${COUNT} practitioners by eight days shown`, value: opening, limit: 3.2 },
    { what: 'longest frame while scrolling through them', value: frame, limit: 0.22 },
  ];
}
