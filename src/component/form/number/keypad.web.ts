/** A computer's keyboard has both the point and the comma: which one is meant isn't known by the key. */
export const isKeypad = () => globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;
