import { textOfNumber } from '../tokens';

/** To the cent. */
export const dollars = (value: number) => textOfNumber(Number(value.toFixed(2)) || 0);
/** Of a fraction. */
export const percent = (part: number) => (part * 100).toFixed(2);
