import { defer, map, throwError } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { tradeError } from '@/order/errors/tradeErrors';
import {
  allLeverageTiers,
  type LeverageTier,
  type LeverageTiers,
  queryLeverageTiers,
  tiersLifetime,
} from './allLeverageTiers';

// The exchange limits leverage in tiers: the larger a position, the lower its maximum leverage.

/** Displayed until the pair's tiers are loaded. Orders can't be sent before. */
export const DefaultMaxLeverage = 10;

/** From this leverage on, users are warned and have to confirm. */
export const highLeverageThreshold = 20;

export const leverageTiersOf = (symbol: string): ServerQuery<LeverageTiers> => ({
  key: ['futuresLeverage', 'pair', symbol],
  queryFn: () => {
    if (!symbol.includes('PERP'))
      return throwError(() => ({ code: '-1', message: `Symbol not supported: ${symbol}` }));
    // Reads the tiers of all pairs if they were loaded before. Otherwise, requests only those of this pair.
    const isKnown = queries.read(allLeverageTiers) !== undefined;
    return defer(() => (isKnown ? queries.fetch(allLeverageTiers) : queryLeverageTiers(symbol))).pipe(
      map((tables) => {
        const tiers = tables[symbol];
        if (!tiers?.rows.length) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
        return tiers;
      }),
    );
  },
  staleTime: tiersLifetime,
});

/**
 * The tier that limits the position size at a leverage. With tiers of 10×, 20× and 50×, that of 20× applies to a leverage of 15.
 * Undefined for an invalid leverage. `rows` must be sorted from the lowest leverage, like `LeverageTiers.rows`.
 */
export const tierOfLeverage = (
  rows: readonly LeverageTier[] = [],
  leverage: number | string = 0,
): LeverageTier | undefined =>
  Number(leverage) > 0 ? rows.find((row) => row.leverage >= Number(leverage)) : undefined;

/** Retries every 5 seconds until the tiers are loaded, as orders need them. */
export const useLeverageTiers = (symbol: string, isActive = true) => {
  return useQuery({
    ...leverageTiersOf(symbol),
    enabled: isActive && symbol !== '',
    refetchInterval: (known) => (known ? tiersLifetime : 5000),
  });
};

/**
 * `realMaxLeverage` is undefined while loading, `maxLeverage` then has a default. `curLeverageRow` is the tier for the given
 * `leverage`.
 */
export const useLeverageConfigRow = (symbol: string, leverage?: number | string) => {
  const { data, error } = useLeverageTiers(symbol);
  return {
    maxLeverage: data?.maxLeverage ?? DefaultMaxLeverage,
    realMaxLeverage: data?.maxLeverage,
    curLeverageRow: tierOfLeverage(data?.rows, leverage),
    leverageConfig: data,
    leverageError: error ?? undefined,
  };
};
