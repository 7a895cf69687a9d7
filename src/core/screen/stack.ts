import type { IonNav } from '@ionic/angular/ion-nav';
import { pageMove } from './movement';

/** The last change that each stack still has to go through. */
const changes = new WeakMap<IonNav, Promise<void>>();

/**
 * Changes a stack of pages once the changes before have ended, so that `work` finds it as it is by then. Ionic's
 * own queue forgets what waits in it when one change fails.
 */
export function change<Result>(nav: IonNav, work: () => Promise<Result>): Promise<Result> {
  const turn = (changes.get(nav) ?? Promise.resolve()).then(work);
  const end = () => {
    if (changes.get(nav) === over) changes.delete(nav);
  };
  const over = turn.then(end, end);
  changes.set(nav, over);
  return turn;
}

/** Whether a page comes or goes: a key pressed now is not meant for either. */
export const isChanging = (nav: IonNav): boolean => changes.has(nav);

/** What is on its way to the screen: the page from which another is pushed, or the name of one that opens over it. */
export const opening = new Set<unknown>();

/** Takes a page away, if it still is the top one and another is below. */
export function takeAway(nav: IonNav, page: Element): Promise<void> {
  return change(nav, async () => {
    if ((await nav.getActive())?.element === page && (await nav.canGoBack())) await nav.pop(pageMove());
  });
}
