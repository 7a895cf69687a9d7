// npm run bench: how long staff wait on a phone that is as slow as those of hospitals, whatever machine runs this.
import { installBrowser, installPackages, step } from './steps.mjs';

installPackages();
installBrowser();
const good =
  (await step('build', 'ng', 'build')) &&
  (await step('bare frame', 'ng', 'build', '--configuration', 'bare')) &&
  (await step('form', 'ng', 'build', '--configuration', 'workbench,production')) &&
  (await step('figures', 'tsx', 'e2e/bench.ts', ...process.argv.slice(2)));
process.exit(good ? 0 : 1);
