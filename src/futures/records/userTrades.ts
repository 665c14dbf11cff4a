import { useEffect, useState } from 'react';
import { map, of, Subject } from 'rxjs';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { positionKey, useListenOrderStatusChange } from '../oneClick/orderLists';
import { SimpleFuturesAPI, type TradeQuery, type UserTrade } from '../oneClick/SimpleFuturesAPI';

export interface UserTrades {
  value: UserTrade[];
  /** The pair that they are of: for a moment it may be the last one. */
  base: string;
  quote: string;
}

type Wanted = TradeQuery | (() => TradeQuery | undefined);

/** The user's one-click trades of a pair, asked for anew when an order of it has changed. */
export const useCurrentUserTrades = (query: Wanted, enabled: boolean): UserTrades | undefined => {
  const wanted = typeof query === 'function' ? query() : query;
  const { base, quote } = wanted ?? {};
  const [changedAt, setChangedAt] = useState<number>();
  useListenOrderStatusChange({ base, quote }, () => setChangedAt(now()), positionKey);
  const isWanted = enabled && wanted !== undefined;
  const { data } = useQuery<UserTrades | undefined>({
    key: ['oneClickTrades', wanted, changedAt],
    ask: () =>
      wanted
        ? SimpleFuturesAPI.getHistories({ ...wanted, ...(changedAt && { end_time: changedAt }) }).pipe(
            map((value) => ({ value, base: wanted.base, quote: wanted.quote })),
          )
        : of(undefined),
    enabled: isWanted,
    keepLast: true,
  });
  return isWanted ? data : undefined;
};

/** The same as a stream of the changes that are still to come. */
export const useCurrentUserTradesSubject = (query: Wanted, enabled: boolean) => {
  const [trades$] = useState(() => new Subject<UserTrade[] | undefined>());
  const trades = useCurrentUserTrades(query, enabled);
  useEffect(() => trades$.next(trades?.value), [trades$, trades]);
  return trades$;
};
