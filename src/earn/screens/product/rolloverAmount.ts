import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What a form for investing begins with: money that has come back, as far as it is enough. */
export const rolloverAmount = (total: Numeric = 0, least: Numeric = 0): string | undefined => {
  const amount = new SafeDecimal(total).toDecimalPlaces(8);
  return amount.greaterThan(0) && amount.greaterThanOrEqualTo(least) ? amount.toFixed() : undefined;
};
