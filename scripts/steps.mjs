// What the commands of package.json share. Plain JavaScript: it runs before anything is installed.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, readdirSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

process.chdir(fileURLToPath(new URL('..', import.meta.url)));

/** Installs the packages when some are missing or of another version than their list says. */
export function installPackages() {
  const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;
  const installed = 'node_modules/.package-lock.json';
  if (existsSync(installed)) {
    const here = packagesIn(installed);
    const wanted = Object.entries(packagesIn('package-lock.json')).filter(([path]) => path);
    const fits = ([path, { version, optional, devOptional }]) =>
      here[path] ? here[path].version === version : optional || devOptional;
    if (wanted.every(fits)) return;
  }
  console.log('Installing the packages…');
  mustSucceed(spawnSync('npm', ['ci'], { stdio: 'inherit' }));
}

/** Finds a browser for the tests, and installs one where that is up to us: as root on Debian. */
export function installBrowser() {
  const names = [
    'chromium-headless-shell',
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
  ];
  const found = () =>
    process.env.CHROME_PATH ||
    (process.env.PATH ?? '')
      .split(delimiter)
      .some((folder) => existsSync(folder) && readdirSync(folder).some((file) => names.includes(file)));
  if (found()) return;
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log('Installing Chromium…');
    const options = { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    mustSucceed(spawnSync('apt-get', ['update', '-qq'], options));
    const packages = ['chromium-headless-shell', 'fonts-noto-core'];
    mustSucceed(spawnSync('apt-get', ['install', '-y', '-qq', ...packages], options));
  }
  if (!found()) {
    console.error('The browser tests need Chromium or Chrome: install one, or name it in CHROME_PATH.');
    process.exit(1);
  }
}

/** Runs a command of an installed package; its output shows when it ends, so that steps may run side by side. */
export function step(name, command, ...words) {
  console.log(`… ${name}`);
  const started = Date.now();
  return new Promise((resolve) => {
    const child = spawn(join('node_modules', '.bin', command), words, {
      env: { ...process.env, FORCE_COLOR: '0', NG_CLI_ANALYTICS: 'false' },
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (part) => (output += part));
    child.on('close', (code) => {
      const seconds = ((Date.now() - started) / 1000).toFixed(1);
      console.log(`\n== ${name}: ${code === 0 ? 'good' : 'FAILED'} (${seconds} s)`);
      if (output.trim()) console.log(output.trim());
      resolve(code === 0);
    });
  });
}

/** Builds the app, and fails when it has become too large. */
export const buildApp = async () =>
  (await step('build', 'ng', 'build', '--stats-json')) &&
  (await step('first download', 'tsx', 'scripts/size.mjs'));

function mustSucceed({ status }) {
  if (status !== 0) process.exit(status ?? 1);
}
