import { forkJoin, map, type Observable } from 'rxjs';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { checkMarketSupportV2Api, ExchangeID } from '@/market/catalogue/marketSupport';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Data } from '@/network/answer/fields';
import { unwrapEnvelope } from '@/network/request/keyResolver';
import type { Fields } from '@/network/request/requests';
import { findBySpentAmount } from '@/order/findBySpentAmount';
import { convertSpotOrder } from './convertSpotOrder';
import { isPurchase } from './isPurchase';
import {
  closedOrders,
  closedPage,
  closedSince,
  openOrders,
  signer,
  type SpotQuery,
  spotUrl,
} from './orderRecords';
import type { SpotOrder } from './SpotOrder';

// Requests for the user's spot orders. The app's own exchange, `VIZEDIR2`, has version 2 of the signed requests; external
// exchanges, which no page supports at present, have the older version.

/** Emits the id of the cancelled order. */
export const cancelCustomOrder = (
  order: SpotOrder,
  exchange: string = ExchangeID.VIZEDIR2,
): Observable<string> => {
  const { id, base, quote, symbol, exchangeCustomOrder } = order;
  const response = checkMarketSupportV2Api(exchange)
    ? signer().getSignRequestV2('DELETE', spotUrl(`/order/${id}/?symbol=${base}/${quote}`))
    : signer().getSignRequest('POST', '/trades/cancel_order', {
        exchange,
        base,
        quote,
        order_id: id,
        side: exchangeCustomOrder.side,
        symbol,
      });
  return response.pipe(
    map((envelope) => {
      unwrapEnvelope(envelope);
      return id;
    }),
  );
};

/** Emits undefined for orders of bots and other types. */
export const getSpotOrder = (symbol: string, id: string): Observable<SpotOrder | undefined> =>
  signer()
    .getSignRequestV2('GET', spotUrl(`/order/${id}/?symbol=${encodeURI(symbol)}`))
    .pipe(
      map((envelope) => {
        const data = unwrapEnvelope(envelope);
        if (!data) throw envelope;
        return convertSpotOrder(data);
      }),
    );

const toSpotOrders = (orders: Data[]) =>
  orders.flatMap(
    (order) => convertSpotOrder(order, SymbolDataProvider.getSymbol(String(order.symbol))) ?? [],
  );

/** Whether an order has ended without any fill. */
export const hasEndedUnfilled = ({ isRunning, exchangeCustomOrder }: SpotOrder): boolean =>
  !isRunning && exchangeCustomOrder.filled_amount === 0;

/** Finds the order of a request after a lost response. `spending`: budget of a market buy, in the quote coin. */
export const findOrderByRequest = (
  sent: SentRequest,
  { base, quote, side, type, amount, price, spending }: Fields,
): Observable<SpotOrder | undefined> => {
  const pair = { base: String(base), quote: String(quote) };
  // Only limit and post-only orders have a price. The server can record one as the other, so their type isn't compared.
  const comparedType = price === undefined ? type : undefined;
  const find = (orders: readonly Data[]) =>
    findCreatedRecord(
      orders,
      sent,
      { id: 'id', requestId: 'client_order_id', time: 'timestamp' },
      { side, amount, price, type: comparedType },
    );
  return forkJoin([openOrders(pair), closedSince(pair, sent.since)]).pipe(
    // A market buy has a budget instead of a quantity. `findBySpentAmount` therefore excludes orders that can't have spent the
    // budget, and calls `find` with the others.
    map((lists) => convertSpotOrder(findBySpentAmount(lists.flat(), sent, spending, find))),
  );
};

/** Open or ended manual orders, as the app displays them. */
export const _convertOrderObservable = (query: SpotQuery, isOpen: boolean): Observable<SpotOrder[]> =>
  (isOpen ? openOrders(query) : closedOrders(query)).pipe(map(toSpotOrders));

/** Sell orders of a pair placed since `timestamp`, open and ended ones. */
export const querySalesSince = (pair: SpotQuery, timestamp: number): Observable<SpotOrder[]> =>
  forkJoin([openOrders(pair), closedSince(pair, timestamp)]).pipe(
    // `isPurchase` is `undefined` for an unknown side. Such orders are left out.
    map((lists) =>
      toSpotOrders(lists.flat()).filter(
        (order) => order.timestamp >= timestamp && isPurchase(order.exchangeCustomOrder.side) === false,
      ),
    ),
  );

/** A page of ended orders, and the id for the next page. The server's page also contains orders of other types. */
export const pageOfEndedOrders = (query: SpotQuery & { limit: number }) =>
  closedPage(query).pipe(map(({ rows, next }) => ({ rows: toSpotOrders(rows), next })));
