import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { deskForTests, type Language } from './phone';

const desk = await deskForTests('workbench');

/** A calendar of the workbench, on a phone in a time zone at a local time. */
async function calendar(opening: string, now: string, timezoneId: string, language: Language = 'en') {
  const phone = await desk.phone({ language });
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setTimezoneOverride', { timezoneId });
  await phone.clock.setFixedTime(await phone.evaluate((text) => new Date(text).getTime(), now));
  await phone.getByText(opening, { exact: true }).click();
  const page = phone.locator('page-calendar-sample');
  await page.locator('calendar').waitFor();
  const inSight = page.locator('.slide:not([inert])');
  return {
    phone,
    page,
    /** What was told last. */
    told: (text: string) => page.getByRole('status').getByText(text, { exact: true }).waitFor(),
    title: (text: string) => page.locator('calendar h2', { hasText: text }).waitFor(),
    tap: (name: string) => inSight.getByRole('button', { name, exact: true }).click(),
    swipe: (distance: number) => swipe(phone, distance),
  };
}

/** Draws a finger over the days by so many pixels. */
async function swipe(phone: Page, distance: number): Promise<void> {
  const chrome = await phone.context().newCDPSession(phone);
  const start = distance < 0 ? 340 : 50;
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    chrome.send('Input.dispatchTouchEvent', { type, touchPoints: x ? [{ x, y: 160 }] : [] });
  await touch('touchStart', start);
  for (let part = 1; part <= 10; part++) await touch('touchMove', start + (distance * part) / 10);
  await touch('touchEnd');
}

for (const [zone, language] of [
  ['America/Los_Angeles', 'en'],
  ['Pacific/Auckland', 'ar'],
] as const) {
  test(`swipes and quick taps go through the months one by one from the end of January (${zone})`, async () => {
    const { phone, title, tap, swipe, page, told } = await calendar(
      'Months for appointments',
      '2027-01-31T23:30',
      zone,
      language,
    );
    const forwards = language === 'ar' ? 280 : -280;
    await title('January 2027');
    for (const month of ['February 2027', 'March 2027', 'April 2027']) {
      await swipe(forwards);
      await title(month);
    }
    await swipe(-forwards);
    await title('March 2027');
    const later = page.locator('calendar header button').last();
    for (let taps = 0; taps < 5; taps++) await later.click();
    await title('August 2027');
    await phone.waitForTimeout(600);
    await title('August 2027');
    await tap('Sunday 1 August 2027');
    await told('time Sun Aug 01 2027 00:00');
  });
}

test('only a tap on a day that can be had chooses it, also where it is marked already', async () => {
  const { phone, told, tap, title, page } = await calendar(
    'Months for appointments',
    '2027-02-10T09:00',
    'Asia/Qatar',
  );
  await title('February 2027');
  await tap('Tuesday 9 February 2027');
  await phone.waitForTimeout(100);
  assert.equal(await page.getByRole('status').innerText(), '');
  const today = page.getByRole('button', { name: 'Wednesday 10 February 2027', pressed: true });
  await today.click();
  await told('time Wed Feb 10 2027 00:00');
  await tap('Monday 1 March 2027');
  await title('March 2027');
  await told('time Mon Mar 01 2027 00:00');
});

test('the week and the day show events that overlap, last all day and cross midnight', async () => {
  const weeks = await calendar('Weeks', '2027-02-10T09:00', 'Asia/Qatar');
  await weeks.title('Feb 7 2027');
  await weeks.swipe(-280);
  await weeks.title('Feb 14 2027');
  await weeks.tap('Tue 16 February 2027');
  await weeks.told('time Tue Feb 16 2027 00:00');

  const days = await calendar('Days', '2027-02-10T09:00', 'Asia/Qatar');
  await days.title('February 10, 2027');
  await days.tap('10:30');
  await days.told('time Wed Feb 10 2027 10:30');
  await days.tap('Layla Haddad');
  await days.told('Layla Haddad');
  await days.swipe(-280);
  await days.title('February 11, 2027');
  await days.tap('Training');
  await days.tap('Night shift');
  await days.told('Night shift');
});

test('every quick tap on the arrow goes on by one month', async () => {
  const { title, page } = await calendar('Months for appointments', '2027-01-31T09:00', 'Asia/Qatar');
  const later = page.locator('calendar header button').last();
  await title('January 2027');
  for (const [gap, month] of [
    [50, 'May 2027'],
    [150, 'September 2027'],
    [300, 'January 2028'],
    [500, 'May 2028'],
  ] as const) {
    for (let taps = 0; taps < 4; taps++) {
      await later.tap();
      await page.page().waitForTimeout(gap);
    }
    await title(month);
    // Nor does it go on by itself.
    await page.page().waitForTimeout(600);
    assert.equal(await page.locator('calendar h2').innerText(), month, `${gap} ms apart`);
  }
});
