import { findPatients } from '../src/core/records/patient-calls';
import { getVisits } from '../src/core/records/visit-calls';
import { KARIM } from '../practice/families';
import { middleOf, slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { pressBack, signIn, textsOf } from './staff';

const ROUNDS = 5;
/** Milliseconds to a server and back. */
const WAY = 150;

/** Taps through the common pages, with their movements, until each stands still. */
export async function benchTaps(desk: Desk): Promise<Figure[]> {
  const phone = await desk.phone({ language: 'en', moving: true });
  const text = await textsOf(phone);
  await signIn(phone);
  /** What has just come takes no key yet. */
  const back = async () => {
    await phone.waitForTimeout(300);
    await pressBack(phone);
  };
  const button = (name: string) => phone.getByRole('button', { name, exact: true });
  await slowDown(phone);
  const pages: number[] = [];
  const lists: number[] = [];
  const orders: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    pages.push(await tapped(button('Raise orders'), `shown('page-home-page.ion-page-hidden')`));
    await phone.getByLabel(text('patient_identifier_srh')).fill(KARIM);
    for (const { path } of [findPatients, getVisits])
      desk.hospital.misbehave(path, { kind: 'late', milliseconds: WAY });
    orders.push(await tapped(button(text('search_srh')), `shown('app-order-cart ion-footer ion-button')`));
    await back();
    const facility = phone.locator('page-home-page .place button').first();
    lists.push(await tapped(facility, `shown('ion-modal.show-modal li')`));
    await back();
    await phone.locator('ion-modal').waitFor({ state: 'detached' });
  }
  return [
    { what: 'a page behind a tile stands', value: middleOf(pages), limit: 1.8 },
    { what: 'a list to choose from stands', value: middleOf(lists), limit: 1.8 },
    { what: `a patient's orders, with ${WAY} ms to the server`, value: middleOf(orders), limit: 3 },
  ];
}
