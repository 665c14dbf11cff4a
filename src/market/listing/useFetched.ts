import { useEffect, useEffectEvent, useRef } from 'react';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** Runs a query when enabled, and again when `refreshKey` changes. Data stays available meanwhile. */
export const useFetched = <Response>(query: ServerQuery<Response>, enabled = true, refreshKey?: unknown) => {
  const { data, error, isFetching, refetch } = useQuery({ ...query, enabled });
  const lastKey = useRef(refreshKey);
  const refetchForKey = useEffectEvent((key: unknown) => {
    // While disabled, a new key needs no request: enabling the query sends one.
    if (lastKey.current !== key && enabled) void refetch();
    lastKey.current = key;
  });
  useEffect(() => refetchForKey(refreshKey), [refreshKey]);
  return { loading: isFetching, data, error, refetch };
};
