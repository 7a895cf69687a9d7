// npm run build: the app as it is shipped, in dist/app.
import { buildApp, installPackages } from './steps.mjs';

installPackages();
process.exit((await buildApp()) ? 0 : 1);
