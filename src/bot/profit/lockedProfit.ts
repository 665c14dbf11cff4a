import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Distributes the profit of a locked grid. The user gets the remainder, so that no rounding difference is lost. */
export const splitLockedProfit = (profit: Numeric) => {
  const all = new SafeDecimal(profit);
  const [charitable, platform] = [all.times(0.3), all.times(0.2)];
  return { user: all.minus(charitable).minus(platform), charitable, platform };
};
