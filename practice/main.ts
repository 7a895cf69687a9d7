import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { PracticeHospital } from './hospital';
import { CODE } from './security';

/** The first free port from a number on. */
async function freePort(from: number): Promise<number> {
  const free = await new Promise<boolean>((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(false))
      .once('listening', () => probe.close(() => resolve(true)))
      .listen(from, '127.0.0.1');
  });
  return free ? from : freePort(from + 1);
}

const hospital = new PracticeHospital();
const practiceUrl = await hospital.listen(await freePort(4300));
const port = await freePort(4200);
const address = `http://localhost:${port}`;

console.log('Building the app…');
const app = spawn('node_modules/.bin/ng', ['serve', '--port', String(port)], {
  stdio: ['ignore', 'ignore', 'inherit'],
  env: { ...process.env, PRACTICE_URL: practiceUrl, NG_CLI_ANALYTICS: 'false' },
});
app.on('close', (code) => process.exit(code ?? 0));
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => app.kill(signal));

while (
  !(await fetch(address).then(
    ({ ok }) => ok,
    () => false,
  ))
) {
  await new Promise((resolve) => setTimeout(resolve, 300));
}
console.log(`\nOpen ${address} at the size of a phone, and sign in (+974):\n`);
for (const { name, mobile, pin, hospitalUser } of hospital.world.staff) {
  const way = pin ? `PIN ${pin}` : 'signs up first';
  const other = hospitalUser ? `, or user id ${hospitalUser.id}, password ${hospitalUser.password}` : '';
  console.log(`  ${mobile}  ${name}: ${way}${other}`);
}
console.log(`\nEvery one-time code is ${CODE}.`);
