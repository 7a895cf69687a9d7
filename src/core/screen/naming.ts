/**
 * Names what has opened over a page for screen readers: by its own heading, or else by the control that was tapped.
 */
export function nameOver(over: HTMLElement, tap?: Event): void {
  const heading =
    over.querySelector<HTMLElement>('[role=heading], .about, h2') ?? (tap?.target as HTMLElement | undefined);
  const dialog = over.shadowRoot?.querySelector('[role=dialog]') ?? over;
  dialog.setAttribute('role', 'dialog');
  dialog.setAttribute('aria-label', heading?.innerText.replace(/\s+/g, ' ').trim() ?? '');
}

/**
 * Leads screen readers and the keyboard on when what they came from has gone: to what was done just now, to the open
 * step of the page on top, or to its title.
 */
function leadOn(): void {
  if (document.activeElement !== document.body) return;
  const places = document.querySelectorAll<HTMLElement>(
    '.outcome, [aria-current=step], [role=heading][aria-level="1"]',
  );
  const place = [...places].filter(({ offsetParent }) => offsetParent).at(-1);
  if (!place) return;
  if (!place.hasAttribute('tabindex')) place.tabIndex = -1;
  place.focus({ preventScroll: true });
}

const NEWS = '[role=status]';

/**
 * Speaks what appears by itself, such as a notice or what came of a save. Screen readers listen to a region that
 * lasts, but pass by one that comes with its text. It is closed, lest anything be found on the screen twice.
 */
export function speakNews(): void {
  const region = document.createElement('div');
  region.className = 'spoken';
  const spoken = region.attachShadow({ mode: 'closed' }).appendChild(document.createElement('p'));
  spoken.role = 'status';
  document.body.append(region);
  new MutationObserver((changes) => {
    const news = changes
      .flatMap(({ addedNodes }) => [...addedNodes].filter((node) => node instanceof HTMLElement))
      .flatMap((part) => [part, ...part.querySelectorAll<HTMLElement>(NEWS)])
      .filter((part) => part.matches(NEWS) && part.offsetParent);
    if (news.length) spoken.textContent = news.map((part) => part.innerText || part.ariaLabel).join(' ');
  }).observe(document.body, { subtree: true, childList: true });
}

/** Keeps whoever works by ear or keyboard in a place of the screen, from where the tab key leads everywhere. */
export function keepPlace(): void {
  document.addEventListener('focusout', ({ target }) => {
    const left = target as HTMLElement;
    // Ionic takes what it leads back to out of the reach of that key, and leaves it so.
    if (left.matches('[ion-last-focus]:not([role=radio])')) left.removeAttribute('tabindex');
    // Ionic and the pages may lead somewhere themselves.
    setTimeout(() => left.offsetParent ?? leadOn());
  });
}
