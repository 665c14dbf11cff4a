import { textOfNumber } from '../tokens';

/** Formats dollars with two decimals. */
export const dollars = (value: number) => textOfNumber(Number(value.toFixed(2)) || 0);
/** Formats a fraction as percentage. */
export const percent = (part: number) => (part * 100).toFixed(2);
