export const dialer = {
  /** Hands a number to the phone's dialler. */
  call(phoneNumber: string): void {
    window.open(`tel:${phoneNumber.replace(/[^\d+*#]/g, '')}`, '_system');
  },
};
