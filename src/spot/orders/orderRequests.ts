import { forkJoin, map, type Observable } from 'rxjs';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { checkMarketSupportV2Api, ExchangeID, isVelkor } from '@/market/catalogue/marketSupport';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Data, requireList, toOptionalId } from '@/network/answer/fields';
import { rowsSince } from '@/network/query/pagesUntil';
import { acquireKeyResolver, type Envelope, unwrapEnvelope } from '@/network/request/keyResolver';
import { type Fields, hosts, omitEmptyFields } from '@/network/request/requests';
import { findBySpentAmount } from '@/order/findBySpentAmount';
import { convertSpotOrder } from './convertSpotOrder';
import { isPurchase } from './isPurchase';
import type { SpotOrder } from './SpotOrder';

// Requests for the user's spot orders, signed with the user's key. The app's own exchange, `VIZEDIR2`, has version 2 of the signed
// requests; other exchanges, which no page supports at present, have the older version.

export const signer = () => acquireKeyResolver().requestSigner;
export const spotUrl = (path: string) => hosts().velkorSpotApiHost + path;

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

export interface SpotQuery {
  base?: string;
  quote?: string;
  /** Returns only orders before this one. */
  orderId?: string;
  limit?: number;
  /** Only sent to markets other than the exchange's own. */
  is_manual?: boolean;
  /** Includes the orders of bots. */
  includeStrategy?: boolean;
  /** Returns only the orders of this bot. Ignored for ended orders. */
  strategyId?: string;
}

/** The server omits empty lists. */
const ordersIn = (envelope: Envelope): Data[] => requireList(unwrapEnvelope(envelope) ?? []);

/** Open orders as server records. Markets other than the exchange's own require a pair. */
export const requestOpenOrders = (query: SpotQuery, exchange: string): Observable<Data[]> => {
  const { base, quote, orderId, limit, includeStrategy, strategyId, is_manual } = query;
  const symbol = base && quote ? `${base}/${quote}` : undefined;
  if (!symbol && !isVelkor(exchange)) throw new Error('cannot support query without symbol!');
  if (!checkMarketSupportV2Api(exchange))
    return signer()
      .getSignRequest('POST', '/trades/fetch_open_orders', {
        exchange,
        ...omitEmptyFields({ base, quote, orderId, limit, is_manual, symbol, strategy_id: strategyId }),
      })
      .pipe(map(ordersIn));
  const fields = omitEmptyFields({
    symbol,
    limit,
    from_id: orderId,
    // With `from_id`, the server returns the orders before that one.
    direct: orderId && 'prev',
    include_strategy: includeStrategy,
    strategy_id: strategyId,
  });
  const queryParams = Object.entries(fields).map(([name, value]) => `${name}=${String(value)}`);
  return signer()
    .getSignRequestV2(
      'GET',
      encodeURI(`${spotUrl('/open_orders/')}${queryParams.length ? '?' : ''}${queryParams.join('&')}`),
    )
    .pipe(map(ordersIn));
};

/** Open orders. Those of bots are included only with `includeStrategy`. */
const openOrders = (query: SpotQuery) =>
  requestOpenOrders({ includeStrategy: false, ...query }, ExchangeID.VIZEDIR2);

const closedOrders = (query: SpotQuery): Observable<Data[]> => {
  const { base, quote, orderId, limit, includeStrategy } = query;
  const fields = omitEmptyFields({ symbol: base && quote && `${base}/${quote}`, from_id: orderId, limit });
  const queryParams = Object.entries({
    ...fields,
    // With `from_id`, the server returns the orders before that one. Unlike for open orders, this is written in upper case.
    direct: 'PREV',
    include_strategy: includeStrategy ?? false,
  });
  return signer()
    .getSignRequestV2(
      'GET',
      encodeURI(
        `${spotUrl('/closed_orders/')}?${queryParams.map(([name, value]) => `${name}=${String(value)}`).join('&')}`,
      ),
    )
    .pipe(map(ordersIn));
};

/** A page of ended orders as server records. `next` is the id for the next page. */
const closedPage = (query: SpotQuery & { limit: number }) =>
  closedOrders(query).pipe(
    map((rows) => ({ rows, next: rows.length < query.limit ? undefined : toOptionalId(rows.at(-1)?.id) })),
  );

/** Ended orders of a pair back to a time, and possibly some older ones. */
const closedSince = (pair: SpotQuery, since: number) =>
  rowsSince((orderId) => closedPage({ ...pair, orderId, limit: 50 }), 'timestamp', since);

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
  const find = (orders: readonly Data[]) =>
    findCreatedRecord(
      orders,
      sent,
      { id: 'id', requestId: 'client_order_id', time: 'timestamp' },
      // The server turns post-only orders into limit orders, so their type isn't compared.
      { side, amount, price, type: price === undefined ? type : undefined },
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
