/*
 * Each start, zone.js would take over hundreds of `on…` properties of the window and its elements. Nothing here
 * listens by them: what Angular must notice comes by addEventListener, or ends in a promise.
 */
const ELEMENTS = [
  'Document',
  'Element',
  'SVGElement',
  'HTMLElement',
  'HTMLBodyElement',
  'HTMLMediaElement',
  'HTMLFrameSetElement',
  'HTMLFrameElement',
  'HTMLIFrameElement',
  'HTMLMarqueeElement',
];
const all = window as unknown as Record<string, { prototype: object } | undefined>;
const targets = [window, ...ELEMENTS.map((name) => all[name]?.prototype)];
Object.assign(window, {
  // Ionic's parts come and go in great numbers; each would have all pages checked.
  __Zone_disable_customElements: true,
  __Zone_ignore_on_properties: targets.map((target) => ({ target, ignoreProperties: { indexOf: () => 0 } })),
});
export {};
