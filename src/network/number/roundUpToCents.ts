import { SafeDecimal } from './SafeDecimal';

/** Rounds dollars so that no balance appears as 0. */
export const roundUpToCents = (value: number | string): string =>
  new SafeDecimal(value).toFixed(2, SafeDecimal.ROUND_UP);
