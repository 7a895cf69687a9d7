/*
 * The workbench: a build of the app that opens any page or popover from a plain list and shows what it gave
 * back. It is for looking at single pieces and for their browser tests, and is no part of what ships.
 *
 *   npm start                                               the practice hospital, in one terminal
 *   npx ng serve --configuration workbench --port 4400      the list, in another
 *
 * To look at a piece of your own, add it to openings.ts.
 */
import { start } from '../app/start';
import { Workbench } from './workbench';

void start(Workbench);
