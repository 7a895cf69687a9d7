import { watch } from './bench-fields';
import { SLOWER } from './bench-patients';
import { middleOf, type Figure } from './figures';
import type { Desk } from './phone';
import { pressBack, signIn } from './staff';

const ROWS = 300;
const OPENINGS = 5;

/** Opens a list of 300 facilities on a slow phone, from the tap until it can be read. */
export async function benchChoices(desk: Desk): Promise<Figure[]> {
  const { facilities, staff } = desk.hospital.world;
  const names = Array.from({ length: ROWS - staff[0]!.facilities.length }, (_, at) => `Clinic ${at + 1}`);
  facilities.push(...names.map((name) => ({ ...facilities[0]!, fId: name, name })));
  staff[0]!.facilities.push(...names);
  const phone = await desk.phone({ language: 'en' });
  await signIn(phone);
  const facility = phone.getByRole('button', { name: facilities[0]!.name });
  await facility.click({ trial: true });
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  await phone.evaluate(watch(`document.querySelector('ion-modal.show-modal li')?.offsetHeight`));

  for (let opening = 1; opening <= OPENINGS; opening++) {
    await facility.click();
    await phone.waitForFunction(`times.length === ${opening}`);
    await pressBack(phone);
    await phone.locator('ion-modal').waitFor({ state: 'detached' });
  }
  const times = await phone.evaluate<number[]>('times');
  await phone.context().close();
  return [{ what: `a list of ${ROWS} rows opens`, value: middleOf(times), limit: 300 }];
}
