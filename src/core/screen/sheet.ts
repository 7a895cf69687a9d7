import { createAnimation, type Animation } from '@ionic/core/components';
import { duration } from './movement';

/** A swipe of so many pixels takes the sheet away. */
const FAR = 80;

interface Place {
  transform?: string;
  opacity?: string;
  isGone?: boolean;
}
const BELOW: Place = { transform: 'translateY(100%)', isGone: true };
const NEAR: Place = { transform: 'translateY(40px)', opacity: '0', isGone: true };

const wrapperOf = (sheet: HTMLElement) => sheet.shadowRoot!.querySelector<HTMLElement>('.modal-wrapper')!;

/** Moves what opens over a page, or closes, and darkens the page below, or lights it up. */
function move(over: HTMLElement, from: Place, to: Place): Animation {
  const backdrop = over.shadowRoot!.querySelector('ion-backdrop')!;
  const frames = (look: (place: Place) => Record<string, string>) => [
    { offset: 0, ...look(from) },
    { offset: 1, ...look(to) },
  ];
  return createAnimation()
    .addElement(over)
    .duration(duration())
    .easing('ease-out')
    .addAnimation([
      createAnimation()
        .addElement(wrapperOf(over))
        .keyframes(frames(({ transform = 'none', opacity = '1' }) => ({ transform, opacity }))),
      createAnimation()
        .addElement(backdrop)
        .keyframes(frames(({ isGone }) => ({ opacity: isGone ? '0' : 'var(--backdrop-opacity)' }))),
    ]);
}

/** What makes a modal a sheet that rises from below the screen, and sinks from where a finger has left it. */
export const SHEET = {
  cssClass: 'from-below',
  enterAnimation: (sheet: HTMLElement) => move(sheet, BELOW, {}),
  leaveAnimation: (sheet: HTMLElement) =>
    move(sheet, { transform: wrapperOf(sheet).style.transform || 'none' }, BELOW),
};

/** How a whole page comes over another one, and goes. */
export const PAGE_OVER = {
  enterAnimation: (page: HTMLElement) => move(page, NEAR, {}),
  leaveAnimation: (page: HTMLElement) => move(page, {}, NEAR),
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
