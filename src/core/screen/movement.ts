/** How long what opens or closes takes to come or to go, in milliseconds: whoever has tapped waits for it. */
const MOVE = 140;

/** The same for a phone that is set to show no movement. */
export const duration = (): number => (matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : MOVE);
