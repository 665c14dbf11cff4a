import { map, type Observable } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { defineRecord, numberOrUndefined, toOptionalNumber, toRecordOrEmpty } from '@/network/answer/fields';
import { EXPIRED_TYPE, getDataWithCache } from '@/network/cache/getDataWithCache';
import { hour } from '@/network/clock/spans';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';

// Grid bots can trade with borrowed funds. This file loads by how much they can multiply the user's own investment.

const readLeverages = defineRecord({
  leverage_ratios: {
    read: (ratios) => (Array.isArray(ratios) ? ratios.flatMap((ratio) => toOptionalNumber(ratio) ?? []) : []),
  },
  /** Ratio of debt to total value at which the bot is liquidated. */
  liquidation_bar: numberOrUndefined(),
});
export type LeverageConfig = Partial<Record<string, ReturnType<typeof readLeverages>>>;

/** Available leverages by pair, such as "BTC_USDT". Emits the cached ones first, if any, and then the current ones. */
export const queryLeverageSupportedConfig = (exchange: string): Observable<LeverageConfig> =>
  getDataWithCache({
    // The cache separates data by the user's trading key. These leverages are the same for all users.
    keyId: '',
    dataKey: `leverage_pair_supported_config_${exchange}`,
    expireTime: EXPIRED_TYPE.NEVER,
    refresh: () =>
      requestWithRetry(
        () =>
          sendQuery(
            `${hosts().tradingBotApiHost}/leverage_grid/pair_config`,
            { exchange },
            { authType: AuthType.None, headers: { 'Cache-Control': 'max-age=0' } },
          ).pipe(
            map((pairs) =>
              Object.fromEntries(
                Object.entries(toRecordOrEmpty(pairs)).map(([pair, leverages]) => [
                  pair,
                  readLeverages(leverages),
                ]),
              ),
            ),
          ),
        { name: 'queryLeverageSupportedConfig', maxRetryCount: 2 },
      ),
  });

const leverageConfig = (market: string): ServerQuery<LeverageConfig> => ({
  key: ['botLeverages', market],
  queryFn: () => queryLeverageSupportedConfig(market),
  staleTime: hour,
});

/** Available leverages of a pair. `rates` is undefined while loading, and empty for a pair without loans. */
export const useLeverageRates = (base: string, quote: string, market: string = ExchangeID.VIZEDIR2) => {
  const { data, isError, refetch } = useQuery(leverageConfig(market));
  const rates: readonly number[] | undefined = data && (data[`${base}_${quote}`]?.leverage_ratios ?? []);
  return { rates, isError, refetch };
};

/** Ratio of the debt to the bot's value at which the server liquidates the bot. Undefined while loading. */
export const useLiquidationBar = (
  base: string,
  quote: string,
  market: string = ExchangeID.VIZEDIR2,
): Numeric | undefined => useQuery(leverageConfig(market)).data?.[`${base}_${quote}`]?.liquidation_bar;
