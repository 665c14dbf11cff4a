import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** How the profit of a locked grid is shared. The user gets what the others leave, so that nothing is lost. */
export const lockedShares = (profit: Numeric | undefined) => {
  const isKnown = profit !== undefined && profit !== '';
  const all = new SafeDecimal(profit);
  const [charitable, platform] = [all.times(0.3), all.times(0.2)];
  const textOf = (share: SafeDecimal) => (isKnown ? share.toFixed() : '');
  return [
    {
      title: 'grid_futures_locking_profit_history_user',
      share: textOf(all.minus(charitable).minus(platform)),
    },
    { title: 'grid_futures_locking_profit_history_charitable', share: textOf(charitable) },
    { title: 'grid_futures_locking_profit_history_velkor', share: textOf(platform) },
  ] as const;
};
