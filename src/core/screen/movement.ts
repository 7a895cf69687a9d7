import { createAnimation, type Animation } from '@ionic/core/components';

/** How long what opens or closes takes to come or to go, in milliseconds: whoever has tapped waits for it. */
const MOVE = 120;

/** The same for a phone that is set to show no movement. */
export const duration = (): number => (matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : MOVE);

interface Moving {
  enteringEl: HTMLElement;
  leavingEl: HTMLElement;
  direction: 'forward' | 'back';
}

/** A page comes up a little while it appears, and sinks as it goes; the one below stands all the while. */
function movePage(_: unknown, { enteringEl, leavingEl, direction }: Moving): Animation {
  const page = createAnimation().fill('both');
  if (direction === 'back')
    page.addElement(leavingEl).fromTo('transform', 'none', 'translateY(40px)').fromTo('opacity', '1', '0');
  else
    page
      .addElement(enteringEl)
      .fromTo('transform', 'translateY(40px)', 'none')
      .fromTo('opacity', '0.01', '1');
  return createAnimation()
    .addElement(enteringEl)
    .beforeRemoveClass('ion-page-invisible')
    .duration(duration())
    .easing('ease-out')
    .addAnimation(page);
}

/** How a page comes or goes. Its parts draw themselves in the first frame of it, so nobody waits for them. */
export const pageMove = () => ({ duration: duration(), deepWait: false, animationBuilder: movePage });

/** Done when the screen shows what has changed by now. */
export const nextFrame = () => new Promise<void>((done) => requestAnimationFrame(() => setTimeout(done)));
