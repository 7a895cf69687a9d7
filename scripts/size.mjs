// Adds up, compressed, what a phone fetches before the sign-in screen stands; fails above the limit.
import { readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';

const LIMIT = 250;
const folder = 'dist/app';
const { outputs } = JSON.parse(readFileSync(`${folder}/browser-stats.json`, 'utf8'));

const first = new Set(['index.html', 'assets/config.json', 'assets/locale/en.json']);
const page = readFileSync(`${folder}/index.html`, 'utf8');
for (const [, file] of page.matchAll(/(?:src|href)="([\w-]+\.(?:js|css))"/g)) take(file);
take(Object.keys(outputs).find((file) => outputs[file].entryPoint?.endsWith('sign-in/sign-in/sign-in.ts')));

const bytes = [...first].map((file) => gzipSync(readFileSync(`${folder}/${file}`)).length);
const total = bytes.reduce((sum, size) => sum + size, 0) / 1000;
console.log(`${total.toFixed(0)} kB compressed in ${first.size} files; the limit is ${LIMIT} kB`);
process.exit(total > LIMIT ? 1 : 0);

function take(file) {
  if (!file || first.has(file)) return;
  first.add(file);
  for (const { path, kind } of outputs[file]?.imports ?? []) if (kind === 'import-statement') take(path);
}
