import { DestroyRef, ElementRef, inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';

type Over = HTMLElement & { dismiss(result?: unknown, role?: string): Promise<boolean> };

/** What is asked before the user leaves a page, by the element of the page or of the part that asks. */
const QUESTIONS = new Map<() => Promise<boolean>, Element>();

/**
 * Gives a page its way out, whether it was pushed or opened over another one: `close = closer<Patient>()`, then
 * `close(patient)`. The result reaches who opened it over another page.
 */
export function closer<Result = never>(): (result?: Result) => Promise<void> {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const nav = inject(IonNav, { optional: true });
  return async (result) => {
    const over = page.closest<Over>('ion-modal, ion-popover');
    if (over) await over.dismiss(result);
    // A late close must not take away the page that has come in the place of this one.
    else if ((await nav?.getActive())?.element === page) await nav?.pop();
  };
}

/**
 * Asks before the user leaves a page by a way back (not by `close`): `beforeLeaving(() => this.mayGo())`. A page
 * and its parts may each have a question of their own.
 */
export function beforeLeaving(ask: () => Promise<boolean>): void {
  QUESTIONS.set(ask, inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
  inject(DestroyRef).onDestroy(() => QUESTIONS.delete(ask));
}

/** Whether the user may leave a page, or what stands over it. */
export async function mayLeave(element: Element | null | undefined): Promise<boolean> {
  for (const [ask, asker] of [...QUESTIONS]) {
    if (element?.contains(asker) && !(await ask())) return false;
  }
  return true;
}

/** Goes back one page, where there is one and it lets the user go; false when there was none. */
export async function goBack(nav: IonNav): Promise<boolean> {
  if (!(await nav.canGoBack())) return false;
  const page = await nav.getActive();
  if (await mayLeave(page?.element)) await nav.pop({ skipIfBusy: true });
  return true;
}
