import { useEffect, useState } from 'react';
import { debounceTime, Subject } from 'rxjs';
import { type PositionLimit, OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import type { PositionLimitQuery } from '@/futures/oneClick/oneClickRequests';
import { positionKey, useListenOrderStatusChange } from '@/futures/oneClick/orderStatusChanges';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** Minimum and maximum investment for a pair and leverage. */
export const positionLimit = ({
  base,
  quote,
  leverage,
  exchange,
}: PositionLimitQuery): ServerQuery<PositionLimit> => ({
  key: ['oneClickLimit', base, quote, String(leverage), exchange],
  queryFn: () => OneClickAPI.getPositionLimit({ base, quote, leverage, exchange }),
});

/** The limit, fetched again after each change of the user's positions in the pair. `pollingInterval`: milliseconds. */
export const usePositionLimit = ({
  pollingInterval,
  active = true,
  ...query
}: PositionLimitQuery & { pollingInterval?: number; active?: boolean }) => {
  const { data, error, isLoading, refetch } = useQuery({
    ...positionLimit(query),
    enabled: active,
    refetchInterval: pollingInterval || undefined,
    keepPreviousData: true,
  });
  const [changes] = useState(() => new Subject<void>());
  useEffect(() => {
    if (!active) return undefined;
    // The server updates the limit shortly after the order.
    const subscription = changes.pipe(debounceTime(1500)).subscribe(() => void refetch());
    return () => subscription.unsubscribe();
  }, [changes, active, refetch]);
  // With `positionKey`, also when an order gets its position, even if its status stays the same.
  useListenOrderStatusChange({ base: query.base, quote: query.quote }, () => changes.next(), positionKey);
  return { loading: isLoading, error, value: data ?? null, execute: () => void refetch() };
};
