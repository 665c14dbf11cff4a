/*
 * Defines a query that posts to the quotation host and turns the answer into a map from coin code
 * to name, kept fresh for a day.
 */
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { Question } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { map } from 'rxjs';

/** The full names of all coins, by code: BTC is "Bitcoin". */
export const coinNames: Question<ReadonlyMap<string, string>> = {
  key: ['coinNames'],
  // An answer that isn't a record gives an empty map, so lookups find nothing instead of failing.
  ask: () =>
    Network.post<unknown>({
      url: `${getTradeDependencyInstance().getRunTimeHost().quotation}/symbol/full_name`,
      data: { symbols: [] },
    }).pipe(
      map((names) =>
        isRecord(names)
          ? new Map(Object.entries(names).map(([coin, name]) => [coin, String(name)]))
          : new Map(),
      ),
    ),
  freshFor: 24 * 3600 * 1000,
};
