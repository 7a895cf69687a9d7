/**
 * Names what has opened over a page for screen readers: by its own heading, or else by the control that was tapped.
 */
export function nameOver(over: HTMLElement, tap?: Event): void {
  const heading = over.querySelector('[role=heading], .about, h2') ?? (tap?.target as Element | undefined);
  const dialog = over.shadowRoot?.querySelector('[role=dialog]') ?? over;
  dialog.setAttribute('role', 'dialog');
  dialog.setAttribute('aria-label', heading?.textContent?.trim() ?? '');
}

const OVER = ['alert', 'loading', 'modal', 'popover'].map((name) => `ion-${name}`);

/** Lets screen readers back to the pages: Ionic leaves them silent when two things over them close at once. */
export function unmutePages(): void {
  const unmute = () => {
    if (document.querySelector(OVER.join())) return;
    document.querySelector('#ion-view-container-root')?.removeAttribute('aria-hidden');
  };
  for (const name of ['Alert', 'Loading', 'Modal', 'Popover'])
    document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(unmute));
}
