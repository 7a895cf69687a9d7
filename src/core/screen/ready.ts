import { nextFrame } from './movement';

/**
 * Puts the cursor into a page's first field: at once, or when what comes with it has come. Whoever writes in another
 * of its fields by then goes on there.
 */
export function makeReady(field: HTMLElement): void {
  const coming = field.closest('.ion-page-invisible, .overlay-hidden');
  if (!coming) {
    field.focus();
    // What Ionic has yet to draw takes no cursor.
    if (document.activeElement !== field) void nextFrame().then(() => field.focus());
    return;
  }
  const start = () => coming.querySelector('input:focus, textarea:focus') ?? field.focus();
  for (const come of ['ionViewDidEnter', 'didPresent']) coming.addEventListener(come, start, { once: true });
}
