import { catchError, forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import { _queryGridOrderOpenOrdersWithRestApi as queryOpenOrders } from '@/bot/detail/records/exchangeOrders';
import { typesWhere } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ServerQuery } from '@/network/query/cache';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { queryAllRuningBotOrders } from './listRequests';

interface OrdersOfBot {
  id: string;
  orders: SpotOrder[];
}

const ordersOf = ({ id, orderType }: ExchangeOrder): Observable<OrdersOfBot> =>
  queryOpenOrders(id, orderType).pipe(
    // Continue with the other bots.
    catchError(() => of([])),
    map((orders) => ({ id, orders })),
  );

/** Open orders of the user's bots in a futures pair. `ids`: only of these bots. */
export const futuresBotOrders = (
  { base, quote }: { base: string; quote: string },
  ids?: readonly string[],
): ServerQuery<OrdersOfBot[]> => ({
  key: ['futuresBotOrders', base, quote, ...(ids ?? ['all'])],
  queryFn: () =>
    queryAllRuningBotOrders({
      pair: { base, quote },
      // Conditional orders have their own list, and don't count as bots.
      exclude_order_types: typesWhere(({ isListedWithSpotOrders }) => isListedWithSpotOrders).join(','),
    }).pipe(
      switchMap((runningBots) => {
        // The service for the orders of unsupported types is unknown.
        const supportedBots = runningBots.filter(({ orderType }) => orderType !== 'unknown');
        const bots = supportedBots.filter(({ id }) => ids?.includes(id) ?? true);
        return bots.length ? forkJoin(bots.map(ordersOf)) : of([]);
      }),
      map((bots) => bots.filter(({ orders }) => orders.length > 0)),
    ),
});
