import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Splits the profit of a locked grid, whose coins can't be withdrawn before a set date: 30% goes to charity and 20% to the
 * exchange. The user gets the remainder, so that no rounding difference is lost.
 */
export const splitLockedProfit = (profit: Numeric) => {
  const totalProfit = new SafeDecimal(profit);
  const [charitable, platform] = [totalProfit.times(0.3), totalProfit.times(0.2)];
  return { user: totalProfit.minus(charitable).minus(platform), charitable, platform };
};
