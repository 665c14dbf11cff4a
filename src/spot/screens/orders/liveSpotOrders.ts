import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { usePages } from '@/network/query/useQuery';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { _convertOrderObservable } from '@/trade_api/spot/spotOrders';

interface Pair {
  base: string;
  quote: string;
}

export const openSpotOrders = ({ base, quote }: Pair): Question<ExchangeOrder[]> => ({
  key: ['spotOrders', base, quote, 'open'],
  ask: () => _convertOrderObservable({ base, quote }, true),
});

const pageSize = 20;

/** What has been filled or cancelled, the newest first. */
export const useEndedSpotOrders = ({ base, quote }: Pair) =>
  usePages<ExchangeOrder[], string | undefined>({
    key: ['spotOrders', base, quote, 'ended'],
    ask: (orderId) => _convertOrderObservable({ base, quote, orderId, limit: pageSize }, false),
    firstMark: undefined,
    nextMark: (last) => (last.length < pageSize ? undefined : last.at(-1)?.id),
  });

/** After a change: an order that leaves the open ones turns up among the ended. */
export const refreshSpotOrders = ({ base, quote }: Pair) => queries.refresh(['spotOrders', base, quote]);

/** What takes one change of an order at a time. */
export const spotOrderInWork = (id: string) => `spot/openOrder/${id}`;
