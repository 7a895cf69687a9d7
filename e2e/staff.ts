import type { Page } from 'playwright-core';

/** Signs in with a mobile number and PIN, as a member of staff does, and waits for the home tiles. */
export async function signIn(phone: Page, mobile = '33112233', pin = '2468'): Promise<void> {
  await phone.getByLabel('Mobile number').fill(mobile);
  await phone.getByRole('button', { name: 'Next' }).click();
  await phone.getByLabel('PIN').fill(pin);
  await phone.getByRole('tab', { name: 'Actions' }).waitFor();
}
