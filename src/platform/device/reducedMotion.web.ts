export const isMotionReduced = globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;

export const useReducedMotion = () => isMotionReduced;
