// Spare: lists of the user's spot orders. `TradeAPIImpl` offers them, but no page uses them at present.

import { catchError, map, type Observable, of, switchMap } from 'rxjs';
import { ExchangeID, isVelkor } from '@/market/catalogue/marketSupport';
import { querySymbolTicker as queryLatestPrice } from '@/market/ticker/askTickers';
import type { Data } from '@/network/answer/fields';
import { omitEmptyFields, poll } from '@/network/request/requests';
import { ordersIn, requestOpenOrders, signer, type SpotQuery } from '@/spot/orders/orderRecords';
import { _convertOrderObservable as querySpotOrders } from '@/spot/orders/orderRequests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';

/** Open orders of a pair on an external exchange. */
const requestOutsideOpenOrders = (query: SpotQuery, exchange: string): Observable<Data[]> => {
  const { base, quote, orderId, limit, strategyId, is_manual } = query;
  if (!base || !quote) throw new Error('cannot support query without symbol!');
  const symbol = `${base}/${quote}`;
  return signer()
    .getSignRequest('POST', '/trades/fetch_open_orders', {
      exchange,
      ...omitEmptyFields({ base, quote, orderId, limit, is_manual, symbol, strategy_id: strategyId }),
    })
    .pipe(map(ordersIn));
};

/** Open orders of a pair, or of all pairs on the app's own exchange. Empty if the request fails. */
export const fetchOpenOrders = (
  query: SpotQuery,
  exchange: string = ExchangeID.VIZEDIR2,
): Observable<Data[]> => {
  const orders = isVelkor(exchange) ? requestOpenOrders(query) : requestOutsideOpenOrders(query, exchange);
  return orders.pipe(catchError(() => of([])));
};

/** Open or ended orders. Requested once, or every 8 seconds if `isPolled`. */
export const queryCustomOrderPage = (query: SpotQuery, isOpen: boolean, isPolled: boolean) =>
  isPolled ? poll(8000, () => querySpotOrders(query, isOpen)) : querySpotOrders(query, isOpen);

/** Open or ended orders, requested every 5 seconds. */
export const getQueryCustomOrderObservable = (query: SpotQuery, isOpen: boolean) =>
  poll(5000, () => querySpotOrders(query, isOpen));

const withPriceChange = (order: SpotOrder, latest: number): SpotOrder => {
  const { exchangeCustomOrder: details } = order;
  if (!details.avgDealPrice) return order;
  const priceChange = (latest - details.avgDealPrice) / details.avgDealPrice;
  return { ...order, exchangeCustomOrder: { ...details, priceChange } };
};

/** Open or ended orders, requested every 5 seconds. Ended ones also include the price change since they were filled. */
export const queryCustomOrders = (query: SpotQuery, isOpen: boolean): Observable<SpotOrder[]> =>
  getQueryCustomOrderObservable(query, isOpen).pipe(
    switchMap((orders) =>
      isOpen || !orders.length
        ? of(orders)
        : queryLatestPrice(query.base ?? '', query.quote ?? '').pipe(
            map((latest) => (latest ? orders.map((order) => withPriceChange(order, latest)) : orders)),
          ),
    ),
  );
