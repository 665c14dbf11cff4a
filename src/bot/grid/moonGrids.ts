import { useState } from 'react';
import { concat, map, type Observable, of, switchMap } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { hosts, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type Pair, type SpotGridSuggestion, toSuggestions } from './suggestions';

// Presets for "moon" grids: bots with a wide price range, which is meant for several years. The user only chooses the investment.

/** Used until the server returns newer ones. In the server's format. */
const builtInPresets: Partial<Record<string, Data>> = {
  btcUsdt: { low: '20000', high: '500000', grid_count: '150' },
  ethUsdt: { low: '800', high: '20000', grid_count: '150' },
  ethBtc: { low: '0.01', high: '0.2', grid_count: '150' },
};

const storageKeyOf = (key: string) => `velkor_strategy_param_${key}`;

const storedPreset = (key: string): Observable<SpotGridSuggestion[]> =>
  LocalStorage.getObject<unknown>(storageKeyOf(key)).pipe(
    map((stored) => (isRecord(stored) && isRecord(stored.moon) ? toSuggestions(stored.moon[key]) : [])),
    map((presets) => (presets.length ? presets : toSuggestions(builtInPresets[key]))),
  );

/** Emits the stored or built-in preset first, then the server's. */
const presetQuery = (key: string, { base, quote }: Pair): ServerQuery<SpotGridSuggestion | undefined> => ({
  key: ['moonStrategy', key],
  queryFn: () => {
    const request = sendQuery(
      `${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV5}/recommend/moon_strategy/`,
      { base, quote },
      { authType: AuthType.None },
    ).pipe(
      map((response) => {
        // The response is the preset itself, or contains it in `moon`, by its key.
        const record = toRecordOrEmpty(toRecordOrEmpty(response).moon)[key] ?? response;
        const [latest] = toSuggestions(record);
        if (!latest) throw malformedReplyError(response);
        LocalStorage.setObject(storageKeyOf(key), { moon: { [key]: record } });
        return latest;
      }),
    );
    return storedPreset(key).pipe(switchMap(([stored]) => (stored ? concat(of(stored), request) : request)));
  },
});

/**
 * Grid settings of a preset, whose `key` is, for example, "btcUsdt". At first, returns the stored or built-in ones, which the
 * response can still replace. `isCurrent` is true once the first request has ended, even if it has failed.
 */
export const useMoonStrategy = (key: string, pair: Pair) => {
  const { data, isFetching, error, refetch } = useQuery(presetQuery(key, pair));
  const [isCurrent, setCurrent] = useState(false);
  if (!isCurrent && data !== undefined && !isFetching) setCurrent(true);
  return { strategy: data, isCurrent, error, refetch };
};
