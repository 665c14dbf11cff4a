import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Distributes the profit of a locked grid. The user gets the remainder, so that no rounding difference is lost. */
export const splitLockedProfit = (profit: Numeric) => {
  const totalProfit = new SafeDecimal(profit);
  const [charitable, platform] = [totalProfit.times(0.3), totalProfit.times(0.2)];
  return { user: totalProfit.minus(charitable).minus(platform), charitable, platform };
};
