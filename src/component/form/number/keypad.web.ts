/**
 * Whether numbers are typed on the keypad of a touch screen, which only has the decimal separator of its region. Physical
 * keyboards have both point and comma.
 */
export const isKeypad = () => globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;
