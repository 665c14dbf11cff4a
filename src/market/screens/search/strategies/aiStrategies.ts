import { Subscription } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { defineRecord, id, list, nested, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { keyOfPair, type PairEntry } from './pairEntries';

const readStrategy = defineRecord({ options: list(({ annualized }) => toNumberOrNaN(annualized)) });
const readPair = defineRecord({
  base: id(),
  quote: id(),
  grid_ai_strategy: nested(readStrategy),
  future_grid_ai_strategies: list(readStrategy),
});
const readStrategyData = defineRecord({ ai_strategy_data_list: list(readPair) });

export type GridBotType = 'spot' | 'futures';

/** A grid bot suggested by the exchange. */
export interface GridStrategy {
  symbol: ExchangeSymbol;
  botType: GridBotType;
  /** Highest annual return in percent, as a decimal string. */
  totalApr: string;
}

/** The URL requests suggestions for a spot pair and its perpetual together: `normalizedBase` has no ".PERP". */
export const buildAiStrategyUrl = (pairs: readonly PairEntry[]): string => {
  const query = new URLSearchParams(
    pairs.map(({ normalizedBase, quote }) => ['pair_symbols', keyOfPair(normalizedBase, quote)]),
  );
  return `${hosts().tradingBotApiHost}/ai_strategy/?${query}`;
};

/** Highest annual return of all options as a fraction, at least 0. Undefined if there are no options. */
const bestReturnOf = (strategies: readonly ReturnType<typeof readStrategy>[] = []): number | undefined => {
  const returns = strategies
    .flatMap(({ options }) => options)
    .filter((annualized) => !Number.isNaN(annualized));
  return returns.length ? Math.max(0, ...returns) : undefined;
};

const toPercentText = (ratio: number) =>
  new SafeDecimal(ratio).times(100).toDecimalPlaces(2, SafeDecimal.ROUND_DOWN).toFixed();

/** Reads the suggestions in the order of the pairs. For each pair, the bot with the higher return comes first. */
export const parseAiStrategyResponse = (pairs: readonly PairEntry[], response: unknown): GridStrategy[] => {
  const { ai_strategy_data_list } = readStrategyData(response);
  const dataByPair = new Map(ai_strategy_data_list.map((data) => [keyOfPair(data.base, data.quote), data]));
  return pairs.flatMap(({ normalizedBase, quote, spot, futures }) => {
    const data = dataByPair.get(keyOfPair(normalizedBase, quote));
    const candidates = [
      { symbol: spot, botType: 'spot' as const, bestReturn: bestReturnOf(data && [data.grid_ai_strategy]) },
      {
        symbol: futures,
        botType: 'futures' as const,
        bestReturn: bestReturnOf(data?.future_grid_ai_strategies),
      },
    ];
    return candidates
      .toSorted((a, b) => (b.bestReturn ?? 0) - (a.bestReturn ?? 0))
      .flatMap(({ symbol, botType, bestReturn }) =>
        symbol && bestReturn !== undefined ? [{ symbol, botType, totalApr: toPercentText(bestReturn) }] : [],
      );
  });
};

/** Loads the suggestions for some pairs. Calls `next` once, with an empty list and the error if the request fails. */
export const fetchPairsBatch = (
  pairs: readonly PairEntry[],
  next: (strategies: GridStrategy[], error?: unknown) => void,
): Subscription => {
  if (!pairs.length) {
    next([]);
    return Subscription.EMPTY;
  }
  return Network.get({ url: buildAiStrategyUrl(pairs) }).subscribe({
    next: (response) => next(parseAiStrategyResponse(pairs, response)),
    error: (error: unknown) => next([], error),
  });
};
