/** Whether a screen reader is active. Always false, as browsers don't report it. */
export const useScreenReader = () => false;
