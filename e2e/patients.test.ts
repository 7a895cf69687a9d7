import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { deskForTests, type Language } from './phone';
import { pressBack, signIn, textsOf } from './staff';

const desk = await deskForTests();

/** Signs in, opens the patient search from its tile, and gives what the test does on it. */
async function openSearch(language: Language = 'en') {
  const phone = await desk.phone({ language });
  await signIn(phone);
  const text = await textsOf(phone);
  await phone.getByRole('button', { name: language === 'ar' ? 'البحث عن مريض' : 'Find patient' }).click();
  const fill = (field: Parameters<typeof text>[0], value: string) =>
    phone.getByLabel(text(field), { exact: true }).fill(value);
  const search = () => phone.getByRole('button', { name: text('search_srh'), exact: true }).click();
  return { phone, text, fill, search };
}

const rows = (phone: Page) =>
  phone.locator('page-search-result button.list-row').filter({ has: phone.locator('app-patient-card') });
async function choose(phone: Page, patient: Locator, option: string): Promise<void> {
  await patient.click();
  await phone.locator('page-flag-more').getByRole('button', { name: option, exact: true }).click();
}

test('a clerk finds a family by its mobile number and starts a visit for one of them', async () => {
  const { phone, text, fill, search } = await openSearch();
  await fill('mobile_number_srh', '5501');
  await search();
  await phone.getByText(text('Please_enter_valid_mobile_number_msg_reg')).waitFor();
  await fill('mobile_number_srh', '5501-2345');
  let answer = () => {};
  desk.hospital.misbehave('/find', {
    kind: 'held',
    until: new Promise<void>((resolve) => (answer = resolve)),
  });
  await search();
  await phone.getByText(text('searching_srh')).waitFor();
  await pressBack(phone);
  const tile = phone.getByRole('button', { name: 'Find patient' });
  await tile.click({ trial: true });
  answer();

  // What they gave up does not come back over their next search.
  await tile.click();
  assert.equal(await rows(phone).count(), 0);
  await fill('mobile_number_srh', '+974 5501 2345');
  await search();
  await rows(phone).nth(1).waitFor();
  assert.equal(await rows(phone).count(), 2);
  const layla = rows(phone).filter({ hasText: 'Layla Haddad' });
  for (const fact of [/\d\dY, F/, /05 Nov 1989/, /7001207/]) assert.match(await layla.innerText(), fact);
  assert.deepEqual(
    desk.hospital
      .received('/find')
      .map((call) => call.body)
      .slice(1),
    [{ gender: null, mobile: '55012345', locale: 'en' }],
  );

  await choose(phone, layla, 'Register visit');
  await phone.locator('page-visit-register').getByText('7001207').waitFor();
});

test('a clerk who finds nobody registers the patient with what they have typed', async () => {
  const { phone, text, fill, search } = await openSearch();
  await fill('patient_identifier_srh', '29063411111');
  await fill('first_name_srh', 'Zoe');
  await fill('birth_date_srh', '1990-03-25');
  const chosen = phone.getByRole('radio', { checked: true });
  await phone.getByRole('radio', { name: text('male_srh'), exact: true }).click();
  await chosen.click();
  await chosen.waitFor({ state: 'detached' });
  desk.hospital.misbehave('/find', { kind: 'refuse', message: 'The patient index is closed.' });
  await search();
  await phone.getByText('The patient index is closed.').waitFor();
  await phone.getByRole('button', { name: text('Error_ok_buton_resErr') }).click();
  await search();

  await phone.getByText(text('No_patients_match_sR')).waitFor();
  await phone.getByRole('button', { name: text('register_new_patient_sR') }).click();
  assert.equal(await phone.getByLabel('First name').inputValue(), 'Zoe');
  assert.equal(await phone.getByRole('textbox', { name: 'National ID' }).inputValue(), '29063411111');
  assert.equal(await phone.getByLabel(text('birth_date_srh'), { exact: true }).inputValue(), '1990-03-25');
});

test("a patient's history goes on while scrolling, also after a page that failed", async () => {
  const { phone, text, fill, search } = await openSearch('ar');
  await fill('patient_identifier_srh', '7001207');
  await search();
  await choose(phone, rows(phone), text('patient_details_fMore'));
  await phone.getByText('28963410463').waitFor();
  await phone.getByRole('radio', { name: text('visits_patDet') }).click();

  const visits = phone.locator('app-timeline li');
  await visits.nth(9).waitFor();
  desk.hospital.misbehave('/getPatientPastApptVisit', { kind: 'fail', message: 'The archive is not well.' });
  await visits.last().scrollIntoViewIfNeeded();
  await phone.getByText('The archive is not well.').waitFor();
  await phone.getByRole('button', { name: text('Error_ok_buton_resErr') }).click();
  // Scrolling on does not ask a server again and again that is out of reach.
  for (const way of [-300, 600]) await phone.mouse.wheel(0, way);
  await phone.getByRole('button', { name: text('try_again_list') }).click();
  await visits.nth(19).waitFor();
  await visits.last().scrollIntoViewIfNeeded();
  await visits.nth(23).waitFor();
  const asked = desk.hospital.received('/getPatientPastApptVisit').map((call) => call.body['page']);
  assert.deepEqual(asked.slice(0, 4), [1, 2, 2, 3]);
  // The hospital refuses what lies behind the end.
  await visits.last().scrollIntoViewIfNeeded();
  await phone.locator('.infinite-scroll-enabled').waitFor({ state: 'detached' });
  assert.equal(await phone.getByRole('button', { name: text('try_again_list') }).count(), 0);
});

test("a patient's identifier goes to their phone once, though the line drops, and their label to the printer", async () => {
  const { phone, text, fill, search } = await openSearch();
  await fill('patient_identifier_srh', '7001207');
  await search();
  await choose(phone, rows(phone), text('send_patient_id_fMore'));
  await phone.getByPlaceholder(text('mobile_place_holder_alrt_rR')).fill('66001122');
  await phone.getByRole('button', { name: text('send_but_alrt_rR') }).click();
  await phone.getByText(`${text('patient_id_has_been_sent_to_rR')}66001122`).waitFor();
  assert.deepEqual(desk.hospital.world.textMessages, ['66001122']);

  await choose(phone, rows(phone), text('Print_patient_label_fMore'));
  await phone.getByRole('button', { name: text('print_pat_yes_but_pApp') }).click();
  await phone.getByText(text('label_is_printing_sR')).waitFor();
  const [print] = desk.hospital.received('/print/label');
  assert.deepEqual(print!.body['info'], { patientId: '7001207' });
});
