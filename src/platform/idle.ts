/** Done when the phone has nothing else to do: the screen stands, and nobody taps or types. */
export const idle = () =>
  new Promise<void>((done) => {
    // Safari has no such thing.
    if ('requestIdleCallback' in window) requestIdleCallback(() => done());
    else setTimeout(done, 300);
  });
