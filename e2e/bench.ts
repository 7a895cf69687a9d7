import { benchAppointments } from './bench-appointments';
import { benchAvailability } from './bench-availability';
import { benchBill } from './bench-bill';
import { benchCatalogue } from './bench-catalogue';
import { benchChoices } from './bench-choices';
import { benchCounter } from './bench-counter';
import { benchDiary } from './bench-diary';
import { benchFields } from './bench-fields';
import { benchMessages } from './bench-messages';
import { benchOrders } from './bench-orders';
import { benchPatients } from './bench-patients';
import { benchQueue } from './bench-queue';
import { benchRegistration } from './bench-registration';
import { benchTaps } from './bench-taps';
import { benchTasks } from './bench-tasks';
import { LIST, matchPhones, middleOf, slowDown, timed, type Figure } from './figures';
import { Desk } from './phone';
import { signIn, textsOf } from './staff';

const ROUNDS = 5;

/** Before a phone starts: tells when its first field shows. */
const FIRST_FIELD = `
  window.stands = new Promise((done) => {
    const look = () => requestAnimationFrame(() => setTimeout(() =>
      document.querySelector('input') ? done(performance.now()) : look()));
    look();
  });
`;

/** How long a slow phone takes from its start to the sign-in screen. */
async function benchStart(desk: Desk): Promise<Figure[]> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const phone = await desk.phone({ before: FIRST_FIELD });
    await slowDown(phone);
    await phone.reload();
    times.push(await phone.evaluate<number>('window.stands'));
  }
  return [{ what: 'the sign-in screen stands', value: middleOf(times), limit: 2.4 }];
}

/** From the PIN's last digit to the tiles, with the catalogue already on the phone. */
async function benchTiles(desk: Desk): Promise<Figure[]> {
  const phone = await desk.phone();
  await signIn(phone);
  await slowDown(phone);
  const pin = phone.getByLabel((await textsOf(phone))('pin_sign'));
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    await phone.reload();
    await pin.fill('246');
    times.push(await timed(phone, () => pin.press('8'), `shown('page-home-page button.list-row')`));
  }
  return [{ what: "home tiles after the PIN's last digit", value: middleOf(times), limit: 3.6 }];
}

/** Each has a hospital as at its start, and phones of its own. */
const BENCHES = [
  benchStart,
  benchTiles,
  benchTaps,
  benchCounter,
  benchPatients,
  benchAvailability,
  benchRegistration,
  benchBill,
  benchQueue,
  benchAppointments,
  benchDiary,
  benchOrders,
  benchMessages,
  benchTasks,
  benchChoices,
  benchCatalogue,
  benchFields,
];

const bare = await Desk.open('bare');
const app = await Desk.open();
const workbench = await Desk.open('workbench');
const rows = [];
for (const bench of BENCHES.filter(({ name }) => name.match(process.argv[2] ?? ''))) {
  await matchPhones(bare);
  const desk = bench === benchFields ? workbench : app;
  try {
    for (const { what, value, limit } of await bench(desk)) {
      const most = limit * LIST;
      rows.push({ what, ms: Math.round(value), limit: Math.round(most), good: value <= most });
    }
  } catch (trouble) {
    console.error(trouble);
    rows.push({ what: `${bench.name} could not be taken`, good: false });
  }
  await Promise.all(desk.phones.map((phone) => phone.close()));
  desk.hospital.reset();
}
await Promise.all([bare, app, workbench].map((desk) => desk.close()));
console.table(rows);
process.exit(rows.every(({ good }) => good) ? 0 : 1);
