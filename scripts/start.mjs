// npm start: the practice hospital and the app, at one address.
import { spawn } from 'node:child_process';
import { installPackages } from './steps.mjs';

installPackages();
const child = spawn('node_modules/.bin/tsx', ['practice/main.ts'], { stdio: 'inherit' });
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
child.on('close', (code) => process.exit(code ?? 0));
