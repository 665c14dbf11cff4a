import type { FuturesPosition } from '@/futures/account/customAsset';
import type { SortMethod } from '@/market/selection/sorting';
import { toNumberOrZero } from '@/network/answer/fields';

/** Profits in different coins can't be compared, so positions are grouped by coin. Other coins come last. */
const coins = ['USDT', 'BTC', 'ETH'];

/** An unknown profit is sorted like a profit of 0. */
const profitOf = ({ unrealizedPnl }: FuturesPosition) => toNumberOrZero(unrealizedPnl);

/** Groups positions by the coin of their profit and sorts each group by unrealized P&L. */
export const sortByProfit = (
  positions: readonly FuturesPosition[],
  quoteOf: (symbol: string) => string | undefined,
  method: SortMethod,
): FuturesPosition[] => {
  const groupOf = ({ symbol }: FuturesPosition) => {
    const index = coins.indexOf(quoteOf(symbol) ?? '');
    return index < 0 ? coins.length : index;
  };
  // `unknown` keeps the original order within each group.
  const direction = { asc: 1, desc: -1, unknown: 0 }[method];
  return positions.toSorted((a, b) => groupOf(a) - groupOf(b) || direction * (profitOf(a) - profitOf(b)));
};
