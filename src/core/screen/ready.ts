/**
 * Puts the cursor into a page's first field: at once, or when the page that comes with it has come. Whoever writes in
 * another of its fields by then goes on there.
 */
export function makeReady(field: HTMLElement): void {
  const coming = field.closest('.ion-page-invisible');
  if (!coming) field.focus();
  else
    coming.addEventListener(
      'ionViewDidEnter',
      () => coming.querySelector('input:focus, textarea:focus') ?? field.focus(),
      { once: true },
    );
}
