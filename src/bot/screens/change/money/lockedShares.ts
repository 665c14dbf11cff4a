import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import { type Numeric, orNaN, type SafeDecimal } from '@/network/number/SafeDecimal';

const textOf = (share: SafeDecimal) => (share.isNaN() ? '' : share.toFixed());

/**
 * Splits the profit of a locked grid, whose coins can't be withdrawn before a set date, between the user, a charity and the
 * exchange. Shares are empty if the profit is unknown.
 */
export const lockedShares = (profit: Numeric | undefined) => {
  const { user, charitable, platform } = splitLockedProfit(orNaN(profit === '' ? undefined : profit));
  return [
    { title: 'grid_futures_locking_profit_history_user', share: textOf(user) },
    { title: 'grid_futures_locking_profit_history_charitable', share: textOf(charitable) },
    { title: 'grid_futures_locking_profit_history_velkor', share: textOf(platform) },
  ] as const;
};
