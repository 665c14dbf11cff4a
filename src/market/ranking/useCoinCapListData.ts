import { useState } from 'react';
import { useQuery } from '@/network/query/useQuery';
import { type CoinCap, getCoinCapList } from './coinCapRequests';

/** Names the answers. */
export const coinCaps = ['coin caps'];
const none: readonly CoinCap[] = [];

/** The most valuable coins, asked for anew whenever `active` turns on, and when they were valued. */
export const useCoinCapListData = (
  active: boolean,
  limit: number,
): [loading: boolean, fetching: boolean, list: readonly CoinCap[], valuedAt?: number] => {
  const { data, dataUpdatedAt, isFetching, isPending } = useQuery({
    key: [...coinCaps, limit],
    ask: () => getCoinCapList(limit),
    enabled: active,
  });
  // An old list is better than none, also when another one can't be had.
  const [held, hold] = useState<{ list: readonly CoinCap[]; valuedAt?: number }>({ list: none });
  if (data && data !== held.list) hold({ list: data, valuedAt: dataUpdatedAt });
  return [isPending && held.list === none, isFetching, held.list, held.valuedAt];
};
