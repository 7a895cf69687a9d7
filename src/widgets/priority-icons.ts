const flag = (colour: string) =>
  `data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'><path style='fill:${colour}' d='M5 3h2v1h12l-3 5 3 5H7v8H5z'/></svg>`;

/** The flags of an order line's priority, by the names that the app knows them by. */
export const PRIORITY_ICONS = {
  routine: flag('var(--good)'),
  urgent: flag('var(--warn)'),
  stat: flag('var(--bad)'),
};
