/**
 * Names what has opened over a page for screen readers: by its own heading, or else by the control that was tapped.
 */
export function nameOver(over: HTMLElement, tap?: Event): void {
  const heading = over.querySelector('[role=heading], .about, h2') ?? (tap?.target as Element | undefined);
  const dialog = over.shadowRoot?.querySelector('[role=dialog]') ?? over;
  dialog.setAttribute('role', 'dialog');
  dialog.setAttribute('aria-label', heading?.textContent?.trim() ?? '');
}

/**
 * Leads screen readers and the keyboard on when what they came from has gone: to the open step of the page on top, or
 * to its title.
 */
export function leadOn(): void {
  if (document.activeElement !== document.body) return;
  const places = document.querySelectorAll<HTMLElement>(
    '[aria-current=step], [role=heading][aria-level="1"]',
  );
  const place = [...places].filter(({ offsetParent }) => offsetParent).at(-1);
  if (!place) return;
  place.tabIndex = -1;
  place.focus({ preventScroll: true });
}
