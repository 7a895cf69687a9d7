import { addConcepts } from '../practice/catalogue';
import { getUserCatalogs } from '../src/core/catalogue/catalogue-calls';
import { middleOf, usually, type Figure } from './figures';
import type { Desk } from './phone';
import { signIn } from './staff';

/** Notes how long each job of the database takes, and every task that holds up the screen for 50 ms or more. */
const WATCH = `
  window.jobs = [];
  window.longTasks = [];
  new PerformanceObserver((list) => window.longTasks.push(...list.getEntries())).observe({ type: 'longtask' });
  const post = Worker.prototype.postMessage;
  Worker.prototype.postMessage = function (job, ...rest) {
    const start = performance.now();
    this.addEventListener('message', ({ data }) => {
      if (data.id === job.id) window.jobs.push({ name: job.name, time: performance.now() - start });
    });
    post.call(this, job, ...rest);
  };
`;

declare global {
  interface Window {
    jobs: { name: string; time: number }[];
    longTasks: { duration: number }[];
  }
}

const ROUNDS = 3;

/** Measures how phones take in a catalogue of 5,000 concepts. */
export async function benchCatalogue(desk: Desk): Promise<Figure[]> {
  addConcepts(desk.hospital.world, '10', 5000);
  const rounds: (readonly number[])[] = [];
  for (let round = 0; round < ROUNDS; round++) rounds.push(await takeIn(desk));
  const middle = (which: number) => usually(middleOf(rounds.map((times) => times[which]!)));
  return [
    { what: 'storing a catalogue of 5,000 concepts', value: middle(0), limit: 1.5 },
    { what: 'reading the home tiles from it', value: middle(1), limit: 0.03 },
    { what: 'longest hold-up of the screen meanwhile', value: middle(2), limit: 0.17 },
  ];
}

async function takeIn(desk: Desk): Promise<readonly number[]> {
  // The answer comes once the tabs stand, so that their making is not counted.
  desk.hospital.misbehave(getUserCatalogs.path, { kind: 'late', milliseconds: 2000 });
  const phone = await desk.phone({ before: WATCH });
  await signIn(phone);
  // The first wait for a function puts the tester's own large script into the page; it is not counted, either.
  await phone.waitForFunction(async () => {
    await new Promise((idle) => requestIdleCallback(idle));
    window.longTasks = [];
    return true;
  });
  // The groups are the last that a load stores.
  await phone.waitForFunction(() => localStorage.getItem('doctorgroups') !== null);
  return phone.evaluate(() => {
    const stored = window.jobs.findIndex((job) => job.name === 'insert');
    const tasks = window.longTasks.map((task) => task.duration);
    return [window.jobs[stored]!.time, window.jobs[stored + 1]!.time, Math.max(0, ...tasks)] as const;
  });
}
