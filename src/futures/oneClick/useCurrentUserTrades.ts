import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { OneClickAPI, type UserTrade } from './OneClickAPI';
import { positionKey, useListenOrderStatusChange } from './orderStatusChanges';

/** Trades of the user's one-click positions in a pair. Fetched again after each change of a position. */
export const useCurrentUserTrades = (
  { base, quote }: { base: string; quote: string },
  enabled: boolean,
): readonly UserTrade[] | undefined => {
  const { data, refetch } = useQuery({
    key: ['oneClickTrades', base, quote],
    queryFn: () => OneClickAPI.getHistories({ base, quote, end_time: now() }),
    enabled,
  });
  // With `positionKey`, this also runs when an order gets its position, not only when its status changes.
  useListenOrderStatusChange({ base, quote }, () => enabled && void refetch(), positionKey);
  return enabled ? data : undefined;
};
