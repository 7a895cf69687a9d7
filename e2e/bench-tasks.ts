import { slowDown, slowestLetter, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { addTasks, signIn, textsOf } from './staff';

const TASKS = 500;
const CHANGES = 50;

/** Opens 500 tasks, searches and groups them, and taps while they change. */
export async function benchTasks(desk: Desk): Promise<Figure[]> {
  const { hospital } = desk;
  hospital.world.workflows = [];
  addTasks(hospital, TASKS);
  const phone = await desk.phone({ language: 'en' });
  const text = await textsOf(phone);
  await signIn(phone);
  const badge = (count: number) => phone.locator('ion-tab-button ion-badge', { hasText: String(count) });
  await badge(TASKS).waitFor();
  await slowDown(phone);
  const opening = await tapped(phone.getByRole('tab', { name: 'Tasks' }), `shown('page-todo button.task')`);

  const search = phone.getByRole('button', { name: text('search_list'), exact: true });
  await search.click();
  const searching = await slowestLetter(phone.getByRole('searchbox'));
  await search.click();

  await phone.getByRole('button', { name: text('title_fcmp') }).click();
  await phone.getByRole('radio', { name: text('location_fcmp') }).click();
  const apply = phone.getByRole('button', { name: text('apply_fcmp') });
  const grouping = await tapped(apply, `shown('page-todo [aria-label*=clinic]')`);

  const changing = (async () => {
    for (const task of addTasks(hospital, CHANGES)) {
      hospital.emit('task-added', task);
      await new Promise((done) => setTimeout(done, 1000 / CHANGES));
    }
  })();
  const taps: number[] = [];
  for (let tap = 0; tap < 5; tap++)
    taps.push(await tapped(search, `shown('page-todo app-search-field') === ${(tap + 1) % 2}`));
  await changing;
  await badge(TASKS + CHANGES).waitFor();
  return [
    { what: `a list of ${TASKS} tasks opens`, value: opening, limit: 2.3 },
    { what: `slowest letter of a search in ${TASKS} tasks`, value: searching, limit: 0.56 },
    { what: `${TASKS} tasks grouped anew`, value: grouping, limit: 1.3 },
    {
      what: `slowest tap while ${CHANGES} of them change in a second`,
      value: Math.max(...taps),
      limit: 0.58,
    },
  ];
}
