/** Puts the cursor into a page's first field: at once, or when the page that comes with it has come. */
export function makeReady(field: HTMLElement): void {
  const coming = field.closest('.ion-page-invisible');
  if (coming) coming.addEventListener('ionViewDidEnter', () => field.focus(), { once: true });
  else field.focus();
}
