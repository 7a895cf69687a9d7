import { DestroyRef, ElementRef, inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';

type Over = HTMLElement & { dismiss(result?: unknown, role?: string): Promise<boolean> };

/** What a page asks before the user leaves it, by the page's element. */
const QUESTIONS = new WeakMap<Element, () => Promise<boolean>>();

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

/** Asks before the user leaves a page by a way back (not by `close`): `beforeLeaving(() => this.mayGo())`. */
export function beforeLeaving(ask: () => Promise<boolean>): void {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  QUESTIONS.set(page, ask);
  inject(DestroyRef).onDestroy(() => QUESTIONS.delete(page));
}

/** Whether the user may leave a page; an element over others stands for the page in it. */
export async function mayLeave(element: Element | null | undefined): Promise<boolean> {
  if (!element) return true;
  const page = QUESTIONS.has(element) ? element : element.querySelector('.ion-page');
  return (await (page && QUESTIONS.get(page))?.()) ?? true;
}

/** Goes back one page, where there is one and it lets the user go; false when there was none. */
export async function goBack(nav: IonNav): Promise<boolean> {
  if (!(await nav.canGoBack())) return false;
  const page = await nav.getActive();
  if (await mayLeave(page?.element)) await nav.pop({ skipIfBusy: true });
  return true;
}
