import { map } from 'rxjs';
import { defineRecord, id, numberOrNaN, requireList } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { hosts } from '@/network/request/requests';

/** Market capitalization of all coins together. */
const readInfo = defineRecord({
  /** US dollars. */
  total_market_cap: numberOrNaN(),
  /** As a fraction: 0.01 is 1%. */
  change_24h: numberOrNaN(),
});
export type CmcInfo = ReturnType<typeof readInfo>;

/** Market capitalization of one coin. */
const readCap = defineRecord({
  coin: id(),
  /** US dollars, as is `price`. */
  market_cap: numberOrNaN(),
  price: numberOrNaN(),
  /** As a fraction: 0.01 is 1%. */
  change_24h: numberOrNaN(),
});
export type CoinCap = ReturnType<typeof readCap>;

const get = (path: string, data?: Record<string, unknown>) =>
  Network.get({
    url: `${hosts().coinCapHost}${path}`,
    data,
    authType: AuthType.None,
  });

export const getCmcInfo = () =>
  get('/query_coin_market_cap_total_value').pipe(
    map((response) => {
      const info = readInfo(response);
      // Throw, so that the previous total stays.
      if (Number.isNaN(info.total_market_cap)) throw malformedReplyError(response);
      return info;
    }),
  );

/** Loads the coins with the highest market capitalization. */
export const getCoinCapList = (limit: number) =>
  get('/query_coin_market_cap_list', { limit }).pipe(
    map((response) =>
      requireList(response)
        .map(readCap)
        .filter(({ coin }) => coin),
    ),
  );
