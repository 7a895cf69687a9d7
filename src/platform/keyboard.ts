export const keyboard = {
  /** Closes the on-screen keyboard: it belongs to the field that has the focus. */
  close(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },
};
