import { usePagedList } from '@/component/list/usePagedList';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { _convertOrderObservable as querySpotOrders, getSpotOrder, pageOfEndedOrders } from './orderRequests';
import type { SpotOrder } from './SpotOrder';

interface Pair {
  base: string;
  quote: string;
}

/** Open orders of a pair, or of all pairs. */
export const openSpotOrdersQuery = ({ base, quote }: Partial<Pair> = {}): ServerQuery<SpotOrder[]> => ({
  key: ['spotOrders', 'open', base, quote],
  queryFn: () => {
    const isOpen = true;
    return querySpotOrders({ base, quote }, isOpen);
  },
});

/** An order in its current state, open or ended. */
export const spotOrderQuery = ({ symbol, id }: SpotOrder): ServerQuery<SpotOrder | undefined> => ({
  key: ['spotOrders', 'one', id],
  queryFn: () => getSpotOrder(symbol, id),
});

const pageSize = 20;

/** Filled and cancelled orders, newest first. */
export const useEndedSpotOrders = ({ base, quote }: Partial<Pair> = {}, enabled = true) =>
  usePagedList({
    key: ['spotOrders', 'ended', base, quote],
    // Each page continues before the last order of the previous one.
    queryFn: (orderId) => pageOfEndedOrders({ base, quote, orderId, limit: pageSize }),
    enabled,
  });

/** Call this after each change: an order can move from the open ones to the history. */
export const refreshSpotOrders = () => queries.refresh(['spotOrders']);

/** Only one change of an order runs at a time. */
export const spotOrderLockKey = (id: string) => `spot/openOrder/${id}`;
