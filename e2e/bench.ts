import type { Page } from 'playwright-core';
import { benchAppointments } from './bench-appointments';
import { benchAvailability } from './bench-availability';
import { benchBill } from './bench-bill';
import { benchCatalogue } from './bench-catalogue';
import { benchChoices } from './bench-choices';
import { benchDiary } from './bench-diary';
import { benchFields } from './bench-fields';
import { benchForms } from './bench-forms';
import { benchMessages } from './bench-messages';
import { benchOrders } from './bench-orders';
import { benchPatients } from './bench-patients';
import { benchQueue } from './bench-queue';
import { benchRegistration } from './bench-registration';
import { benchTasks } from './bench-tasks';
import { middleOf, type Figure } from './figures';
import { Desk } from './phone';
import { signIn, textsOf } from './staff';

const ROUNDS = 5;

async function middle(measure: () => Promise<number>): Promise<number> {
  const values: number[] = [];
  for (let round = 0; round < ROUNDS; round++) values.push(await measure());
  return middleOf(values);
}

/** How long after its opening a page shows its first field. */
async function firstField(desk: Desk): Promise<number> {
  const phone = await desk.phone();
  await phone.locator('input').first().waitFor();
  const time = await phone.evaluate(() => performance.now());
  await phone.context().close();
  return time;
}

/** From the PIN's last digit to the tiles, with the catalogue already on the phone. */
async function toTheTiles(phone: Page): Promise<number> {
  await phone.reload();
  const pin = phone.getByLabel((await textsOf(phone))('pin_sign'));
  await pin.fill('246');
  const start = Date.now();
  await pin.press('8');
  await phone.locator('page-home-page button.list-row').first().waitFor();
  return Date.now() - start;
}

const bare = await Desk.open('bare');
const frame = await middle(() => firstField(bare));
await bare.close();

const desk = await Desk.open();
const first = await middle(() => firstField(desk));
const phone = await desk.phone();
await signIn(phone);
const tiles = await middle(() => toTheTiles(phone));
await phone.context().close();

const figures: Figure[] = [
  { what: 'a bare frame shows its first field', value: frame, limit: Infinity },
  { what: 'the sign-in screen stands', value: first, limit: frame + 500 },
  { what: "home tiles after the PIN's last digit", value: tiles, limit: 1000 },
  ...(await benchPatients(desk)),
];
desk.hospital.reset();
figures.push(...(await benchAvailability(desk)), ...(await benchRegistration(desk)));
desk.hospital.reset();
figures.push(...(await benchBill(desk)));
desk.hospital.reset();
figures.push(...(await benchQueue(desk)));
desk.hospital.reset();
figures.push(...(await benchAppointments(desk)));
desk.hospital.reset();
figures.push(...(await benchDiary(desk)));
desk.hospital.reset();
figures.push(...(await benchOrders(desk)));
desk.hospital.reset();
figures.push(...(await benchMessages(desk)));
desk.hospital.reset();
figures.push(...(await benchTasks(desk)));
desk.hospital.reset();
figures.push(...(await benchChoices(desk)));
desk.hospital.reset();
figures.push(...(await benchCatalogue(desk)));
await desk.close();
figures.push(...(await benchFields()), ...(await benchForms()));

console.table(
  figures.map(({ what, value, limit }) => ({
    what,
    ms: Math.round(value),
    limit: Math.round(limit),
    good: value <= limit,
  })),
);
process.exit(figures.some(({ value, limit }) => value > limit) ? 1 : 0);
