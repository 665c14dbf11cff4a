import { useState } from 'react';
import { concat, map, type Observable, of, switchMap } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { requireAIStrategyWithSymbol } from '@/bot/create/aiStrategies';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { type Data, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { hosts, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

// Settings that the server suggests for new grid bots.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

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

/** Empty for incomplete suggestions. */
const toSuggestions = (option: unknown, strategyId?: unknown): SpotGridSuggestion[] => {
  if (!isRecord(option)) return [];
  const [top, bottom, count] = [option.high, option.low, option.grid_count].map(toOptionalText);
  if (!top || !bottom || !count) return [];
  const [id, period] = [strategyId ?? option.strategy_id, option.period].map(toOptionalText);
  return [
    {
      top,
      bottom,
      count,
      period: period ?? '',
      annualized: toOptionalText(option.annualized),
      maxDrawDown: toOptionalText(option.max_draw_down),
      copyFrom: id && period ? `${id}_${period}` : undefined,
    },
  ];
};

const gridProposals = ({ base, quote }: Pair): ServerQuery<SpotGridSuggestion[]> => ({
  key: ['gridProposals', base, quote],
  queryFn: () =>
    requireAIStrategyWithSymbol(ExchangeID.VIZEDIR2, base, quote).pipe(
      map((strategy) => {
        if (!strategy) return [];
        const options = strategy.options.flatMap((option) => toSuggestions(option, strategy.strategy_id));
        // A single suggestion is in the response itself.
        return options.length ? options : toSuggestions(strategy);
      }),
    ),
  staleTime: minute,
});

/** Suggested grids for a pair. Can be empty. */
export const useGridAIStrategy = (pair: Pair) => {
  const { data = [], isLoading, error, refetch } = useQuery(gridProposals(pair));
  return { proposals: data, isLoading, hasFailed: error !== null, refetch };
};

/** Presets for "moon" grids, whose ranges are meant for several years. Used until the server returns newer ones. */
const builtInPresets: Partial<Record<string, Data>> = {
  btcUsdt: { low: '20000', high: '500000', grid_count: '150' },
  ethUsdt: { low: '800', high: '20000', grid_count: '150' },
  ethBtc: { low: '0.01', high: '0.2', grid_count: '150' },
};

const storageKeyOf = (key: string) => `velkor_strategy_param_${key}`;

const storedStrategy = (key: string): Observable<SpotGridSuggestion[]> =>
  LocalStorage.getObject<unknown>(storageKeyOf(key)).pipe(
    map((stored) => (isRecord(stored) && isRecord(stored.moon) ? toSuggestions(stored.moon[key]) : [])),
    map((storedPresets) => (storedPresets.length ? storedPresets : toSuggestions(builtInPresets[key]))),
  );

/** Emits the stored preset first, then the server's. */
const moonStrategy = (key: string, { base, quote }: Pair): ServerQuery<SpotGridSuggestion | undefined> => ({
  key: ['moonStrategy', key],
  queryFn: () => {
    const request = sendQuery(
      `${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV5}/recommend/moon_strategy/`,
      { base, quote },
      { authType: AuthType.None },
    ).pipe(
      map((response) => {
        // The response is the preset itself, or contains it in `moon`, by its key.
        const strategy = toRecordOrEmpty(toRecordOrEmpty(response).moon)[key] ?? response;
        const [suggestion] = toSuggestions(strategy);
        if (!suggestion) throw malformedReplyError(response);
        LocalStorage.setObject(storageKeyOf(key), { moon: { [key]: strategy } });
        return suggestion;
      }),
    );
    return storedStrategy(key).pipe(
      switchMap(([stored]) => (stored ? concat(of(stored), request) : request)),
    );
  },
});

/**
 * Grid settings of a preset, such as "btcUsdt". A stored or built-in one is returned at first. `isCurrent` is false until the first
 * request has ended, as its response can still replace these settings.
 */
export const useMoonStrategy = (key: string, pair: Pair) => {
  const { data, isFetching, error, refetch } = useQuery(moonStrategy(key, pair));
  const [isCurrent, setCurrent] = useState(false);
  if (!isCurrent && data !== undefined && !isFetching) setCurrent(true);
  return { strategy: data, isCurrent, error, refetch };
};
