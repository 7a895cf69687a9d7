import { KARIM } from '../practice/families';
import { longestFrame, middleOf, slowDown, timed, typed, type Figure } from './figures';
import type { Desk } from './phone';
import { signIn, textsOf } from './staff';

const SERVICES = 300;
/** Each makes another discount. */
const KEYS = ['1', '2', 'Backspace', '5', 'Backspace', '8'];

/** Opens a bill of 300 services, flicks through it, and types a discount. */
export async function benchBill(desk: Desk): Promise<Figure[]> {
  const { charges } = desk.hospital.world.books;
  const known = charges.filter(({ patientId, bill }) => patientId === KARIM && !bill);
  for (let line = known.length; line < SERVICES; line++)
    charges.push({ ...known[line % known.length]!, orderLine: `${line + 1}` });

  const phone = await desk.phone({ language: 'en' });
  const text = await textsOf(phone);
  await signIn(phone);
  await phone.getByRole('button', { name: 'Bills and receipts' }).click();
  const key = phone.getByLabel(text('patient_identifier_srh'));
  await key.fill(KARIM);
  await slowDown(phone);
  const opening = await timed(phone, () => key.press('Enter'), `shown('ion-alert button')`);
  await phone.getByRole('button', { name: 'Disagree', exact: true }).click();
  const frame = await longestFrame(phone, -20_000);

  await phone.getByRole('button', { name: text('Discount_button_unbl_opBl'), exact: true }).click();
  await phone.getByRole('button', { name: text('by_service_editPop') }).click();
  await phone.locator('page-applydiscountmodal button.line').first().click();
  const total = `document.querySelector('page-applydiscountmodal app-payable strong').textContent`;
  await phone.evaluate(`window.total = ''`);
  const follows = `${total} !== window.total && (window.total = ${total})`;
  const keys = await typed(phone.getByLabel(text('Enter_value_amt'), { exact: true }), KEYS, follows);
  return [
    { what: `a bill of ${SERVICES} services opens`, value: opening, limit: 4.4 },
    { what: `longest frame while scrolling through ${SERVICES} services`, value: frame, limit: 0.22 },
    { what: 'a key of a discount until the total follows', value: middleOf(keys), limit: 0.22 },
  ];
}
