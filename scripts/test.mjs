// npm test: everything that must hold before a change lands.
import { readdirSync } from 'node:fs';
import { installBrowser, installPackages, step } from './steps.mjs';

installPackages();
installBrowser();

const checks = await Promise.all([
  step('format', 'prettier', '--check', '--log-level', 'warn', '.'),
  step('lint', 'eslint', '.', '--max-warnings', '0'),
  step('types outside the app', 'tsc', '-p', 'tsconfig.node.json'),
  build(),
]);
if (checks.includes(false)) process.exit(1);

const browserTests = readdirSync('e2e').filter((file) => file.endsWith('.test.ts'));
const tests = [
  await step('unit tests', 'ng', 'test', '--watch=false'),
  await step(
    'browser tests',
    'tsx',
    '--test',
    '--test-reporter=spec',
    ...browserTests.map((file) => `e2e/${file}`),
  ),
];
process.exit(tests.includes(false) ? 1 : 0);

async function build() {
  return (
    (await step('build', 'ng', 'build', '--stats-json')) &&
    (await step('first download', 'tsx', 'scripts/size.mjs')) &&
    (await step('workbench', 'ng', 'build', '--configuration', 'workbench'))
  );
}
