import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Whether a price or an amount is there at all: what isn't set or known yet is empty, missing or 0. */
export const isPositive = (value?: Numeric): value is Numeric =>
  value !== undefined && new SafeDecimal(value).greaterThan(0);
