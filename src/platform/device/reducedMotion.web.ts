const isLess = globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;

export const useReducedMotion = () => isLess;
