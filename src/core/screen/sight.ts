import { DestroyRef, ElementRef, inject } from '@angular/core';

/** Whether the user has a page or part before them: another page may stand on top, or another tab be open. */
export const isSeen = (element: Element | undefined): boolean =>
  !element?.closest('.ion-page-hidden, [hidden]');

/**
 * Gives a page the wait for the user to look at it: `whenSeen = sight()`, then `if (await this.whenSeen()) …` before a
 * question. False when the page has gone meanwhile.
 */
export function sight(): () => Promise<boolean> {
  const { nativeElement: element } = inject<ElementRef<HTMLElement>>(ElementRef);
  const left = inject(DestroyRef);
  return () =>
    new Promise((resolve) => {
      const end = (seen: boolean) => {
        changes.disconnect();
        resolve(seen);
      };
      const look = () => isSeen(element) && end(true);
      const changes = new MutationObserver(look);
      changes.observe(document.body, { subtree: true, attributeFilter: ['class', 'hidden'] });
      left.onDestroy(() => end(false));
      look();
    });
}
