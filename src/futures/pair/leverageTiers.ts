import { defer, map, throwError } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { tradeError } from '@/order/errors/tradeErrors';
import {
  allLeverageTiers,
  askForTiers,
  type LeverageTier,
  type LeverageTiers,
  tiersLifetime,
} from './allLeverageTiers';

/** What is assumed of a pair until its tiers are known; no order is made before. */
export const DefaultMaxLeverage = 10;

/** From here on users are warned, and asked whether they mean it. */
export const highLeverage = 20;

export const leverageTiersOf = (symbol: string): ServerQuery<LeverageTiers> => ({
  key: ['futuresLeverage', 'pair', symbol],
  ask: () => {
    if (!symbol.includes('PERP'))
      return throwError(() => ({ code: '-1', message: `Symbol not supported: ${symbol}` }));
    const isKnown = queries.read(allLeverageTiers) !== undefined;
    return defer(() => (isKnown ? queries.fetch(allLeverageTiers) : askForTiers(symbol))).pipe(
      map((tables) => {
        const found = tables[symbol];
        if (!found?.rows.length) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
        return found;
      }),
    );
  },
  freshFor: tiersLifetime,
});

/** The tier that a leverage falls in: its largest value is the most that may be held. Nothing for an impossible one. */
export const tierOfLeverage = (
  rows: readonly LeverageTier[] = [],
  leverage: number | string = 0,
): LeverageTier | undefined =>
  Number(leverage) > 0 ? rows.find((row) => row.leverage >= Number(leverage)) : undefined;

/** Asked for again and again until they are known, for nothing is ordered before. */
export const useLeverageTiers = (symbol: string, isActive = true) => {
  return useQuery({
    ...leverageTiersOf(symbol),
    enabled: isActive && symbol !== '',
    pollEvery: (known) => (known ? tiersLifetime : 5000),
  });
};

/** `realMaxLeverage` is missing until it is known: nothing is ordered before. */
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
