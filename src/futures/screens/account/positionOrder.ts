import type { FuturesPosition } from '@/futures/account/customAsset';
import type { SortMethod } from '@/market/selection/sorting';
import { numberOf } from '@/network/answer/fields';

/** Gains in different coins can't be compared: each coin has its own place, all others come last. */
const coins = ['USDT', 'BTC', 'ETH'];

/** What isn't known stands where a position without a gain would. */
const gainOf = ({ unrealizedPnl }: FuturesPosition) => numberOf(unrealizedPnl);

/** Positions by the coin that they are counted in, and within it by what closing them now would bring. */
export const sortByGain = (
  positions: readonly FuturesPosition[],
  quoteOf: (symbol: string) => string | undefined,
  method: SortMethod,
): FuturesPosition[] => {
  const groupOf = ({ symbol }: FuturesPosition) => {
    const place = coins.indexOf(quoteOf(symbol) ?? '');
    return place < 0 ? coins.length : place;
  };
  const direction = { asc: 1, desc: -1, unknown: 0 }[method];
  return positions.toSorted((a, b) => groupOf(a) - groupOf(b) || direction * (gainOf(a) - gainOf(b)));
};
