/** Browsers don't report screen readers, which use keyboard focus there. */
export const useScreenReader = () => false;
