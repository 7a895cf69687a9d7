/**
 * Names what has opened over a page for screen readers: by its own heading, or else by the control that was tapped.
 */
export function nameOver(over: HTMLElement, tap?: Event): void {
  const heading = over.querySelector('[role=heading], .about, h2') ?? (tap?.target as Element | undefined);
  const dialog = over.shadowRoot?.querySelector('[role=dialog]') ?? over;
  dialog.setAttribute('role', 'dialog');
  dialog.setAttribute('aria-label', heading?.textContent?.trim() ?? '');
}
