import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { usePagedList } from '@/component/list/usePagedList';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { _convertOrderObservable, getSpotOrder, pageOfEndedOrders } from './orderRequests';

interface Pair {
  base: string;
  quote: string;
}

/** Of one pair, or of all. */
export const openSpotOrders = ({ base, quote }: Partial<Pair> = {}): Question<ExchangeOrder[]> => ({
  key: ['spotOrders', 'open', base, quote],
  ask: () => _convertOrderObservable({ base, quote }, true),
});

/** One of them, whatever has become of it. */
export const oneSpotOrder = ({ symbol, id }: ExchangeOrder): Question<ExchangeOrder | undefined> => ({
  key: ['spotOrders', 'one', id],
  ask: () => getSpotOrder(symbol, id),
});

const pageSize = 20;

/** What has been filled or cancelled, the newest first. */
export const useEndedSpotOrders = ({ base, quote }: Partial<Pair> = {}, enabled = true) =>
  usePagedList({
    key: ['spotOrders', 'ended', base, quote],
    ask: (orderId) => pageOfEndedOrders({ base, quote, orderId, limit: pageSize }),
    enabled,
  });

/** After a change: an order that leaves the open ones turns up among the ended. */
export const refreshSpotOrders = () => queries.refresh(['spotOrders']);

/** What takes one change of an order at a time. */
export const spotOrderLockKey = (id: string) => `spot/openOrder/${id}`;
