import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Who gets which part of the profit of a locked grid. */
export const lockedShares = (profit: Numeric | undefined) => {
  const isKnown = profit !== undefined && profit !== '';
  const { user, charitable, platform } = splitLockedProfit(profit);
  const textOf = (share: SafeDecimal) => (isKnown ? share.toFixed() : '');
  return [
    { title: 'grid_futures_locking_profit_history_user', share: textOf(user) },
    { title: 'grid_futures_locking_profit_history_charitable', share: textOf(charitable) },
    { title: 'grid_futures_locking_profit_history_velkor', share: textOf(platform) },
  ] as const;
};
