export const keyboard = {
  /** Closes the on-screen keyboard: it belongs to the field that has the focus. */
  close(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },
  /** Closes it where the phone can do so, and leaves the cursor in its field. */
  hide(): void {
    (navigator as { virtualKeyboard?: { hide(): void } }).virtualKeyboard?.hide();
  },
  /** Tells when the on-screen keyboard comes and goes; the returned function ends it. */
  watch(tell: (open: boolean) => void): () => void {
    const view = window.visualViewport;
    const look = () => {
      const isTyping = !!document.activeElement?.matches('input, textarea');
      tell(isTyping && !!view && view.height < 0.75 * screen.height);
    };
    view?.addEventListener('resize', look);
    return () => view?.removeEventListener('resize', look);
  },
};
