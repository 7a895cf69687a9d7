import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { addConcepts } from '../practice/catalogue';
import { getUserCatalogs } from '../src/core/catalogue/catalogue-calls';
import { deskForTests } from './phone';
import { signIn, textsOf } from './staff';

const desk = await deskForTests();

const tile = (phone: Page, name: string) =>
  phone.locator('page-home-page button.list-row', { hasText: name });

/** What the phones asked for: everything (""), or what changed since a date. */
const asked = () => desk.hospital.received(getUserCatalogs.path).map((call) => call.body['updatedOn']);

/** Runs on the phone: writes zeros over the later half of its largest file. */
const DAMAGE = `(async () => {
  const files = [];
  const collect = async (folder) => {
    for await (const entry of folder.values()) {
      if (entry.kind === 'directory') await collect(entry);
      else files.push({ entry, size: (await entry.getFile()).size });
    }
  };
  await collect(await navigator.storage.getDirectory());
  const { entry, size } = files.sort((a, b) => b.size - a.size)[0];
  const file = await entry.createWritable({ keepExistingData: true });
  await file.write({ type: 'write', position: size / 2, data: new Uint8Array(size / 2) });
  await file.close();
})()`;

async function signInAgain(phone: Page): Promise<void> {
  const pin = phone.getByLabel((await textsOf(phone))('pin_sign'));
  await pin.fill('2468');
  await phone.locator('ion-tab-button').first().waitFor();
}

test('a clerk keeps their large catalogue over a restart, and gets what changed since', async () => {
  const { world } = desk.hospital;
  addConcepts(world, '20', 5000);
  const phone = await desk.phone();
  await signIn(phone);
  await tile(phone, 'Refunds').waitFor();

  await phone.reload();
  desk.hospital.misbehave(getUserCatalogs.path, { kind: 'fail' });
  await signInAgain(phone);
  await tile(phone, 'Refunds').waitFor();

  const city = world.catalogues.find((catalogue) => catalogue.facilityId === '10')!;
  city.list = city.list.filter((directive) => directive.directiveName !== 'Billing');
  city.changed = new Date();
  await phone.reload();
  await signInAgain(phone);
  await tile(phone, 'Find patient').waitFor();
  await tile(phone, 'Refunds').waitFor({ state: 'detached' });
  // What is missing may be unchanged, so that everything is asked for once more.
  assert.match(String(asked()), /^,(\d{4}-[^,]+),\1,$/);
});

test('a clerk tries again when the database could not be opened', async () => {
  const phone = await desk.phone();
  await phone.route('**/sqlite3.wasm', (route) => route.abort());
  await phone.reload();
  await signIn(phone);
  const again = phone.getByRole('button', { name: (await textsOf(phone))('try_again_list') });
  await again.waitFor();
  assert(desk.takeFaults().every((fault) => fault.includes('sqlite3.wasm')));
  await phone.unroute('**/sqlite3.wasm');
  await again.click();
  await tile(phone, 'Refunds').waitFor();
});

test('a clerk finds their tiles again after the database was damaged', async () => {
  const phone = await desk.phone();
  await signIn(phone);
  await tile(phone, 'Refunds').waitFor();
  const app = phone.url();
  // The app's files can be written to only while it is away.
  await phone.goto(`${desk.address}/assets/config.json`);
  await phone.evaluate(DAMAGE);
  await phone.goto(app);
  await signInAgain(phone);
  await tile(phone, 'Refunds').waitFor();
  assert.deepEqual(asked(), ['', '']);
});

test('a second window shows the tiles, too', async () => {
  const phone = await desk.phone();
  await signIn(phone);
  await tile(phone, 'Refunds').waitFor();
  const second = await phone.context().newPage();
  await second.goto(desk.address);
  await signInAgain(second);
  await tile(second, 'Refunds').waitFor();
  assert.deepEqual(asked(), ['', '']);
});
