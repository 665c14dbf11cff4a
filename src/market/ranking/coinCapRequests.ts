import { map } from 'rxjs';
import { defineRecord, figure, id, requireList } from '@/network/answer/fields';
import { hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';

/** What all coins are worth together. */
const readInfo = defineRecord({
  /** In US dollars. */
  total_market_cap: figure(),
  /** A ratio: 0.01 is 1%. */
  change_24h: figure('change_24h'),
});
export type CmcInfo = ReturnType<typeof readInfo>;

/** What one coin is worth. */
const readCap = defineRecord({
  coin: id(),
  /** In US dollars, as the price is. */
  market_cap: figure(),
  price: figure(),
  /** A ratio: 0.01 is 1%. */
  change_24h: figure('change_24h'),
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
    map((reply) => {
      const info = readInfo(reply);
      // What was known before is better.
      if (Number.isNaN(info.total_market_cap)) throw malformedReplyError(reply);
      return info;
    }),
  );

/** The most valuable coins first. */
export const getCoinCapList = (limit: number) =>
  get('/query_coin_market_cap_list', { limit }).pipe(
    map((reply) =>
      requireList(reply)
        .map(readCap)
        .filter(({ coin }) => coin),
    ),
  );
