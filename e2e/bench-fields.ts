import { slowDown, tapped, typed, type Figure } from './figures';
import type { Desk } from './phone';

const KEYS = [...'0123456789'];

/** Opens a form of a hundred fields and a clinical form as long as the longest, and types into each. */
export async function benchFields(desk: Desk): Promise<Figure[]> {
  const phone = await desk.phone();
  // The code of clinical forms is on the phone, as after the first one of a shift.
  await phone.getByRole('button', { name: 'Pain', exact: true }).click();
  await phone.getByRole('button', { name: 'Close' }).click();
  await phone.locator('page-clinical-forms').waitFor({ state: 'detached' });
  await slowDown(phone);

  const form = phone.getByRole('button', { name: 'A form of 150 sections' });
  const formOpening = await tapped(form, `shown('page-clinical-forms app-section-block') === 13`);
  const question = phone.getByLabel('Question 1.9');
  const formKeys = await typed(question, KEYS);
  const isThere = await question.evaluate((input) => input === document.activeElement);
  if (!isThere || (await question.inputValue()) !== KEYS.join('')) throw new Error('Not all was typed.');

  const other = await desk.phone();
  await slowDown(other);
  const fields = other.getByRole('button', { name: 'A hundred fields' });
  const fieldsOpening = await tapped(fields, `shown('page-many-fields app-picker-field') === 14`);
  const policy = other.getByLabel('Policy 14', { exact: true });
  const fieldKeys = await typed(policy, KEYS);
  if ((await policy.inputValue()) !== KEYS.join('')) throw new Error('Not all was typed.');
  return [
    { what: 'a form of 150 sections opens', value: formOpening, limit: 1.8 },
    { what: 'the slowest key in it', value: Math.max(...formKeys), limit: 0.24 },
    { what: 'a form of 100 fields opens', value: fieldsOpening, limit: 4.1 },
    { what: 'the slowest key among 100 fields', value: Math.max(...fieldKeys), limit: 0.28 },
  ];
}
