/** Browsers don't tell: there, what is read has the keyboard. */
export const useScreenReader = () => false;
