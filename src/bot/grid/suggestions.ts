import { map } from 'rxjs';
import { requireAIStrategyWithSymbol } from '@/bot/create/aiStrategies';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { toOptionalText } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';

// Settings that the server suggests for new grid bots, for each pair. `moonGrids` has presets of its own.

export type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** Values for the fields of a form. Rates are fractions. */
export interface SpotGridSuggestion {
  top: string;
  bottom: string;
  count: string;
  /** Number of days on which the suggestion is based. */
  period: string;
  annualized?: string;
  maxDrawDown?: string;
  /** Id of the suggestion, sent with the new bot. Undefined if incomplete. */
  copyFrom?: string;
}

/** Parses a suggestion. Returns a list with it, or an empty list if it is incomplete. */
export const toSuggestions = (record: unknown, strategyId?: unknown): SpotGridSuggestion[] => {
  if (!isRecord(record)) return [];
  const [top, bottom, count] = [record.high, record.low, record.grid_count].map(toOptionalText);
  if (!top || !bottom || !count) return [];
  const [id, period] = [strategyId ?? record.strategy_id, record.period].map(toOptionalText);
  return [
    {
      top,
      bottom,
      count,
      period: period ?? '',
      annualized: toOptionalText(record.annualized),
      maxDrawDown: toOptionalText(record.max_draw_down),
      copyFrom: id && period ? `${id}_${period}` : undefined,
    },
  ];
};

const gridSuggestions = ({ base, quote }: Pair): ServerQuery<SpotGridSuggestion[]> => ({
  key: ['gridProposals', base, quote],
  queryFn: () =>
    requireAIStrategyWithSymbol(ExchangeID.VIZEDIR2, base, quote).pipe(
      map((strategy) => {
        if (!strategy) return [];
        // A "strategy" contains one suggestion for each period in `options`, or is a single suggestion itself.
        const suggestions = strategy.options.flatMap((option) => toSuggestions(option, strategy.strategy_id));
        return suggestions.length ? suggestions : toSuggestions(strategy);
      }),
    ),
  staleTime: minute,
});

/** Suggested grids for a pair. Can be empty. */
export const useGridAIStrategy = (pair: Pair) => {
  const { data = [], isLoading, error, refetch } = useQuery(gridSuggestions(pair));
  return { proposals: data, isLoading, hasFailed: error !== null, refetch };
};
