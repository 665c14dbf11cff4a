/*
 * Defines two queries, each pairing a cache key with the function that sends its request. The
 * arguments are part of the key, so another coin, count, product or time gets a cache entry of its
 * own.
 */
import {
  getFsaProductHistoryRates,
  getInvestPortfolioRebalancing,
  type PastRate,
} from '@/earn/requests/products';
import type { Rebalancing } from '@/earn/terms';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import type { ServerQuery } from '@/network/query/cache';
import { withOptionalAuth } from './productQueries';

/** Past funding rates of a coin, newest first. */
export const pastRates = (coin: string, count: number): ServerQuery<readonly PastRate[]> => ({
  key: ['earnPastRates', coin, count],
  queryFn: () => {
    const symbol = getSymbolKey({ base: coin, quote: 'USDT' });
    // The token is looked up on each run, so `isUser` matches the sign-in state at that moment.
    return withOptionalAuth((isUser) => getFsaProductHistoryRates(symbol, count, isUser));
  },
});

/** Last rebalancing of a portfolio before a time in milliseconds. */
export const rebalancingAt = (productId: string, time: number): ServerQuery<Rebalancing> => ({
  key: ['earnProduct', productId, 'rebalancing', time],
  queryFn: () => getInvestPortfolioRebalancing(productId, time),
});
