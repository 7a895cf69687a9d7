import { ElementRef, inject } from '@angular/core';

const HIDDEN = '.ion-page-hidden, [hidden]';

/** Whether the user has a page or part before them: another page may stand on top, or another tab be open. */
export const isSeen = (element: Element | undefined): boolean => !element?.closest(HIDDEN);

/** Gives a page the wait for the user to look at it: `whenSeen = sight()`, then `await this.whenSeen()` before a question. */
export function sight(): () => Promise<void> {
  const { nativeElement: element } = inject<ElementRef<HTMLElement>>(ElementRef);
  return () =>
    new Promise((resolve) => {
      const changes = new MutationObserver(() => look());
      const look = () => {
        if (!isSeen(element)) return;
        changes.disconnect();
        resolve();
      };
      changes.observe(document.body, { subtree: true, attributeFilter: ['class', 'hidden'] });
      look();
    });
}
