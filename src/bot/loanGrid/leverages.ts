import { map, type Observable } from 'rxjs';
import { defineRecord, numberOrUndefined, toOptionalNumber, toRecordOrEmpty } from '@/network/answer/fields';
import { EXPIRED_TYPE, getDataWithCache } from '@/network/cache/getDataWithCache';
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
