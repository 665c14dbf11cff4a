import { map } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

type Pair = { base: string; quote: string };

const minute = 60_000;
const linesKey = ['dayLines'];

const homeHotKlinesPost = (data: { list: Pair[] }) =>
  Network.post<unknown>({ url: `${getHostConfig().kolPApi}/kline/home_hot_klines`, data });

/** The prices of the last 24 hours of some pairs, by symbol: one request a list. */
export const dayLines = (pairs: readonly Pair[]): Question<ReadonlyMap<string, readonly number[]>> => {
  const list = pairs.map(({ base, quote }) => ({ base, quote }));
  return {
    key: [...linesKey, list],
    freshFor: 5 * minute,
    ask: () =>
      homeHotKlinesPost({ list }).pipe(
        map((reply) => {
          const lines = isRecord(reply) && Array.isArray(reply.list) ? reply.list.filter(isRecord) : [];
          return new Map(
            lines.flatMap(({ base, quote, prices }) =>
              Array.isArray(prices) ? [[`${String(base)}/${String(quote)}`, prices.map(Number)]] : [],
            ),
          );
        }),
      ),
  };
};

export const refreshDayLines = () => queries.refresh(linesKey);
