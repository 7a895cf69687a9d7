import { createAnimation, type Animation } from '@ionic/angular';

/** How long a sheet takes to come or to go, in milliseconds. */
const MOVE = 140;
/** A swipe of so many pixels takes the sheet away. */
const FAR = 80;

const wrapperOf = (sheet: HTMLElement) => sheet.shadowRoot!.querySelector<HTMLElement>('.modal-wrapper')!;

function move(sheet: HTMLElement, [from, to]: [string, string], [dark, light]: [string, string]): Animation {
  const still = matchMedia('(prefers-reduced-motion: reduce)').matches;
  return createAnimation()
    .addElement(sheet)
    .duration(still ? 0 : MOVE)
    .easing('ease-out')
    .addAnimation([
      createAnimation()
        .addElement(wrapperOf(sheet))
        .fromTo('transform', from, to)
        .beforeStyles({ opacity: 1 }),
      createAnimation()
        .addElement(sheet.shadowRoot!.querySelector('ion-backdrop')!)
        .fromTo('opacity', dark, light),
    ]);
}

/** What makes a modal a sheet that rises from below the screen, and sinks from where a finger has left it. */
export const SHEET = {
  cssClass: 'from-below',
  enterAnimation: (sheet: HTMLElement) =>
    move(sheet, ['translateY(100%)', 'translateY(0)'], ['0', 'var(--backdrop-opacity)']),
  leaveAnimation: (sheet: HTMLElement) =>
    move(
      sheet,
      [wrapperOf(sheet).style.transform || 'translateY(0)', 'translateY(100%)'],
      ['var(--backdrop-opacity)', '0'],
    ),
};

/** A swipe down takes a sheet away as the back key does: `leave` tells whether it went. */
export function followSwipes(sheet: HTMLElement, leave: () => Promise<boolean>): void {
  let start: Touch | undefined;
  let down = 0;
  const put = (pixels: number) => {
    down = pixels;
    wrapperOf(sheet).style.transform = pixels ? `translateY(${pixels}px)` : '';
  };

  sheet.addEventListener('touchstart', (event) => {
    // A list that is scrolled goes back to its top first.
    const isScrolled = event.composedPath().some((part) => (part as Partial<Element>).scrollTop);
    start = isScrolled || event.touches.length > 1 ? undefined : event.touches[0];
  });
  sheet.addEventListener(
    'touchmove',
    (event) => {
      if (!start || !event.cancelable) return;
      const { clientX, clientY } = event.touches[0]!;
      const moved = clientY - start.clientY;
      // Whoever begins upwards or sideways means something else.
      if (!down && (moved < 0 || Math.abs(clientX - start.clientX) > moved)) return void (start = undefined);
      event.preventDefault();
      put(Math.max(0, moved));
    },
    { passive: false },
  );
  const end = async () => {
    start = undefined;
    if (down && (down < FAR || !(await leave()))) put(0);
  };
  sheet.addEventListener('touchend', end);
  sheet.addEventListener('touchcancel', end);
}
