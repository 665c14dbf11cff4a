/** Whether the user prefers reduced motion. Read once, when the app starts. */
export const isMotionReduced = globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;

export const useReducedMotion = () => isMotionReduced;
