import { catchError, defaultIfEmpty, forkJoin, from, map, of, switchMap } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import {
  canBeFollowed,
  marketOfStrategy,
  pairsIn,
  parseStrategyTitle,
  parseStrategyTvIndicator,
  tradedPairsOf,
} from '@/bot/orders/strategyFields';
import { useAllPages, usePagedList } from '@/component/list/usePagedList';
import {
  type Data,
  toBoolean,
  toNumberOrNaN,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toTimestamp,
} from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import {
  queryKolStrategy,
  queryKolStrategyDetail,
  queryKolStrategySignals,
  queryStrategyPerformance,
} from './strategyRequests';

// Experts publish trading strategies, whose signals users can receive as alerts, or copy with a bot. This file loads the
// strategies, the signals of one, and its past performance.

export interface Pair {
  base: string;
  quote: string;
}

/** A trading strategy that an expert publishes as signals. */
export interface Strategy {
  id: string;
  name: string;
  expert: { id?: string; name: string };
  /** Pairs for which subscribers can turn on alerts: notifications about new signals. */
  pairsWithAlerts: readonly Pair[];
  /** Pairs that a bot can trade by this strategy. */
  tradedPairs: readonly Pair[];
  canBeCopied: boolean;
  isSpot: boolean;
  /** The expert's share of a bot's profit: 0.1 for 10%. */
  share: number;
  /** Return at which a bot closes by itself: 0.3 and -0.1 for 30% and -10%. Not parsed, as the form for new bots does that. */
  takeProfit: unknown;
  stopLoss: unknown;
  /** A bot reinvests its profit. */
  isCompounding: boolean;
  /** Name of the indicator that draws the strategy on a chart. */
  indicator: string;
}

const toStrategy = (data: Data): Strategy => {
  const { kol_signal_id, properties, symbols, share_ratio, kol_info } = data;
  const id = toOptionalText(kol_signal_id) ?? '';
  const expert = isRecord(kol_info) ? kol_info : {};
  return {
    id,
    name: parseStrategyTitle(properties) || id,
    expert: { id: toOptionalText(expert.user_id), name: toOptionalText(expert.display_name) ?? '' },
    pairsWithAlerts: pairsIn(symbols),
    tradedPairs: tradedPairsOf(data),
    canBeCopied: canBeFollowed(data),
    isSpot: marketOfStrategy(data) === 'spot',
    share: toNumberOrNaN(share_ratio),
    takeProfit: data.profit_stop_ratio,
    stopLoss: data.loss_stop_ratio,
    isCompounding: toBoolean(data.compound),
    indicator: parseStrategyTvIndicator(properties),
  };
};

/**
 * Value of the request field `enable_all_period`, which adds performance data to the response. At present nothing reads it, as
 * charts load theirs with `useStrategyPerformance`.
 */
const allPeriods = '1';

const strategyOf = (id: string, lang: string) => ({
  key: ['strategies', lang, id],
  queryFn: () => queryKolStrategyDetail(id, lang, allPeriods).pipe(map(toStrategy)),
});

/** Some lists contain only a strategy's name. Its own record then provides the expert and the pairs. */
const completeListEntry = (lang: string) => (data: Data) => {
  const listEntry = toStrategy(data);
  const isComplete = isRecord(data.kol_info);
  if (isComplete || !listEntry.id) return of(listEntry);
  return from(queries.fetch(strategyOf(listEntry.id, lang))).pipe(catchError(() => of(listEntry)));
};

export const useCopyTradeStrategyList = () => {
  const lang = useLocale();
  return usePagedList({
    key: ['strategies', lang],
    queryFn: (page_token) =>
      // Without a condition or category, to list all strategies.
      queryKolStrategy(lang, page_token, undefined, undefined, allPeriods).pipe(
        switchMap(({ signals, page_token: next }) =>
          forkJoin(signals.map(completeListEntry(lang))).pipe(
            defaultIfEmpty([]),
            map((rows) => ({ rows, next: toPageCursor(next) })),
          ),
        ),
      ),
  });
};

/** Loads all pages, to find the strategies of an expert: the server can't filter them. */
export const useAllStrategies = () => useAllPages(useCopyTradeStrategyList());

export const useCopyTradeStrategyInfo = (id: string) => {
  const lang = useLocale();
  return useQuery({ ...strategyOf(id, lang), enabled: id !== '' });
};

/** Advice of a strategy to buy or sell a coin. */
export interface StrategySignal extends Pair {
  id: string;
  /** A `StrategySignalType` of `@/bot/terms`, such as "long" or "stop_longing". Other values are shown without a text. */
  kind: string;
  price?: string;
  /** Milliseconds. */
  time: number;
}

const toSignal = ({ alert_id, base, quote, signal, price, time }: Data): StrategySignal => ({
  id: toOptionalText(alert_id) ?? `${String(base)}-${String(time)}`,
  base: toOptionalText(base) ?? '',
  quote: toOptionalText(quote) ?? '',
  kind: toOptionalText(signal) ?? '',
  price: toOptionalText(price),
  time: toTimestamp(time),
});

/** Signals of a strategy. Only subscribers may see them, so `enabled` must be false for other users. */
export const useCopyTradeStrategySignalList = (id: string, enabled: boolean) =>
  usePagedList({
    key: ['strategySignals', id],
    queryFn: (page_token) =>
      queryKolStrategySignals(id, page_token).pipe(
        map((data) => ({
          rows: toRecordList(data.alerts).map(toSignal),
          next: toPageCursor(data.page_token),
        })),
      ),
    enabled,
  });

/** Value over time of 10,000 invested by a strategy, for a period in days. */
export const useStrategyPerformance = (id: string, period: string) =>
  useQuery({
    key: ['strategyPerformance', id, period],
    queryFn: () =>
      queryStrategyPerformance(id, period).pipe(
        map(({ values }) => (Array.isArray(values) ? values.map(toNumberOrNaN).filter(Number.isFinite) : [])),
      ),
    staleTime: minute,
  });

/** Return from the first to the last value: 0.05 for 5%. `NaN` with fewer than two values. */
export const returnRateOf = (values: readonly number[]): number =>
  values.length > 1 ? (values.at(-1) ?? Number.NaN) / (values[0] ?? Number.NaN) - 1 : Number.NaN;
