// npm run bench: how long staff wait, beside a bare frame on the same machine.
import { installBrowser, installPackages, step } from './steps.mjs';

installPackages();
installBrowser();
const good =
  (await step('build', 'ng', 'build')) &&
  (await step('bare frame', 'ng', 'build', '--configuration', 'bare')) &&
  (await step('form', 'ng', 'build', '--configuration', 'workbench,production')) &&
  (await step('figures', 'tsx', 'e2e/bench.ts', ...process.argv.slice(2)));
process.exit(good ? 0 : 1);
