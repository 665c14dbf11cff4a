// Formats the figures of simulated on-chain tokens.

import { textOfNumber } from '../tokens';

/** Rounds dollars to cents, without trailing zeros: 1.5 is "1.5". `NaN` counts as 0. */
export const dollars = (value: number) => textOfNumber(Number(value.toFixed(2)) || 0);
/** Formats a fraction as percentage without a sign: 0.5 is "50.00". */
export const percent = (part: number) => (part * 100).toFixed(2);
