/** Physical keyboards have both point and comma, so the key doesn't show which one is the decimal separator. */
export const isKeypad = () => globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;
