import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Whether a price is above another one, or below it if `above` is false. */
export const isBeyond = (price: Numeric, other: Numeric, above: boolean): boolean =>
  above ? new SafeDecimal(price).greaterThan(other) : new SafeDecimal(price).lessThan(other);
