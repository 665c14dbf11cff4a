import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Whether a price or amount is set. Missing values are empty, undefined or 0. */
export const isPositive = (value?: Numeric): value is Numeric =>
  value !== undefined && new SafeDecimal(value).greaterThan(0);
