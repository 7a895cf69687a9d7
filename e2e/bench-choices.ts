import { middleOf, slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { pressBack, signIn } from './staff';

const ROWS = 300;
const OPENINGS = 5;

/** Opens a list of 300 facilities. */
export async function benchChoices(desk: Desk): Promise<Figure[]> {
  const { facilities, staff } = desk.hospital.world;
  const names = Array.from({ length: ROWS - staff[0]!.facilities.length }, (_, at) => `Clinic ${at + 1}`);
  facilities.push(...names.map((name) => ({ ...facilities[0]!, fId: name, name })));
  staff[0]!.facilities.push(...names);
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const facility = phone.getByRole('button', { name: facilities[0]!.name });
  await slowDown(phone);

  const times: number[] = [];
  for (let opening = 0; opening < OPENINGS; opening++) {
    times.push(await tapped(facility, `shown('ion-modal.show-modal li')`));
    // What has just come takes no key yet.
    await phone.waitForTimeout(300);
    await pressBack(phone);
    await phone.locator('ion-modal').waitFor({ state: 'detached' });
  }
  return [{ what: `a list of ${ROWS} rows opens`, value: middleOf(times), limit: 1 }];
}
