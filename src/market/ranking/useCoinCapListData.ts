import { useState } from 'react';
import { useQuery } from '@/network/query/useQuery';
import { type CoinCap, getCoinCapList } from './coinCapRequests';

/** Start of the query keys. */
export const coinCaps = ['coin caps'];
const noCoins: readonly CoinCap[] = [];

/** Coins with the highest market capitalization, refreshed whenever `active` turns on, and the time of the last update. */
export const useCoinCapListData = (
  active: boolean,
  limit: number,
): [loading: boolean, fetching: boolean, list: readonly CoinCap[], updatedAt?: number] => {
  const { data, dataUpdatedAt, isFetching, isPending } = useQuery({
    key: [...coinCaps, limit],
    queryFn: () => getCoinCapList(limit),
    enabled: active,
  });
  // A new `limit` starts another query. Keep the old list until that has loaded, and if it fails.
  const [last, setLast] = useState<{ list: readonly CoinCap[]; updatedAt?: number }>({ list: noCoins });
  // A refresh without changes returns the same list.
  if (data && (data !== last.list || dataUpdatedAt !== last.updatedAt))
    setLast({ list: data, updatedAt: dataUpdatedAt });
  return [isPending && last.list === noCoins, isFetching, last.list, last.updatedAt];
};
