import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** How the profit of a locked grid is shared. The user gets what the others leave, so that nothing is lost. */
export const splitLockedProfit = (profit: Numeric) => {
  const all = new SafeDecimal(profit);
  const [charitable, platform] = [all.times(0.3), all.times(0.2)];
  return { user: all.minus(charitable).minus(platform), charitable, platform };
};
