/** Taps so close to the one before, in milliseconds and pixels, belong to it. */
const QUICK = 400;
const NEAR = 30;

const CONTROL = 'button, a, input, label, summary, ion-button, ion-item, ion-segment-button, ion-tab-button';

/**
 * Keeps the rest of a double tap from what has come in the place of the first: a hasty "Back" must not sign the
 * user out, nor a choice in one list choose from the next.
 */
export function guardDoubleTaps(): void {
  /** Counts the touches: one of them may click several times, such as on a label and then on its field. */
  let touch = 0;
  let last = { touch, time: -QUICK, x: 0, y: 0, control: null as EventTarget | null };
  const guard = (event: MouseEvent) => {
    if ((event as PointerEvent).pointerType !== 'touch' || touch === last.touch) return;
    const { timeStamp: time, clientX: x, clientY: y, target } = event;
    const control = (target as Element).closest(CONTROL) ?? target;
    const isRepeated = time - last.time < QUICK && Math.hypot(x - last.x, y - last.y) < NEAR;
    if (isRepeated && control !== last.control) {
      event.preventDefault();
      event.stopImmediatePropagation();
      last.time = time;
    } else last = { touch, time, x, y, control };
  };
  document.addEventListener('pointerdown', () => touch++, true);
  document.addEventListener('click', guard, true);
}
