// Spare: the servers support these requests, but no page uses them at present. `ExchangeID.VIZEDIR2` is the app's own market.
// "mbq" in requests stands for market, base and quote.

import {
  auditTime,
  catchError,
  concat,
  exhaustMap,
  filter,
  map,
  merge,
  Observable,
  of,
  switchMap,
  throwError,
} from 'rxjs';
import { checkMarketSupportV2Api, ExchangeID } from '@/market/catalogue/marketSupport';
import { createSocketSubject } from '@/market/quotation/createSocketSubject';
import { shouldCheckStrategyOrder } from '@/market/spare/outsideMarkets';
import { querySymbolTicker, queryWholeTicker, toWire } from '@/market/ticker/askTickers';
import type { TickerPair } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { type Data, toNumberOrNaN, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ExchangeSymbolType, PRODUCT_TYPE } from '@/network/edition/edition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { unwrapEnvelope } from '@/network/request/keyResolver';
import { hosts, poll, queryForUser, queryWithBody, sendQuery } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isRecord } from '@/network/values';
import {
  _convertOrderObservable,
  regionalSymbols,
  requestOpenOrders,
  signer,
  type SpotQuery,
  spotUrl,
} from '@/spot/orders/orderRequests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';

/** Open orders of a pair, or of all pairs on the app's own market. Empty if the request fails. */
export const fetchOpenOrders = (
  query: SpotQuery,
  exchange: string = ExchangeID.VIZEDIR2,
): Observable<Data[]> => requestOpenOrders(query, exchange).pipe(catchError(() => of([])));

/** Open or ended orders without price changes, repeated every 8 seconds if `isPolled`. */
export const queryCustomOrderPage = (query: SpotQuery, isOpen: boolean, isPolled: boolean) =>
  isPolled
    ? poll(8000, () => _convertOrderObservable(query, isOpen))
    : _convertOrderObservable(query, isOpen);

const withPriceChange = (order: SpotOrder, latest: number): SpotOrder => {
  const { exchangeCustomOrder: details } = order;
  if (!details.avgDealPrice) return order;
  const priceChange = (latest - details.avgDealPrice) / details.avgDealPrice;
  return { ...order, exchangeCustomOrder: { ...details, priceChange } };
};

/** Open or ended orders, repeated every 5 seconds. Ended ones also include the price change since they were filled. */
export const queryCustomOrders = (query: SpotQuery, isOpen: boolean): Observable<SpotOrder[]> =>
  getQueryCustomOrderObservable(query, isOpen).pipe(
    switchMap((orders) =>
      isOpen || !orders.length
        ? of(orders)
        : querySymbolTicker(query.base ?? '', query.quote ?? '').pipe(
            map((latest) => (latest ? orders.map((order) => withPriceChange(order, latest)) : orders)),
          ),
    ),
  );

export const fetchFutureSymbolBalance = (symbol: string, market: string = ExchangeID.VIZEDIR2) =>
  signer()
    .getSignRequestV2('GET', `${hosts().publicApiHost}/${market}/swap/private/balance/?symbol=${symbol}`)
    .pipe(
      map(({ code, message, data }) => {
        if (code !== 0 || !data) throw message ?? 'cannot get swap balance';
        return Object.entries(toRecordOrEmpty(toRecordOrEmpty(data).currencies)).map(
          ([currency, balance]) => {
            const row = toRecordOrEmpty(balance);
            return {
              currency,
              // Without ".PERP" at the end.
              currencyAlias: currency.slice(0, -5),
              fullName: currency,
              balanceType: 'SWAP',
              available: toNumberOrNaN(row.free),
              frozen: toNumberOrNaN(row.used),
              balance: toNumberOrNaN(row.total),
              usdPrice: toNumberOrNaN(row.usd_price),
              usdChangePercent: toNumberOrNaN(row.usd_change_percent),
              btcPrice: toNumberOrNaN(row.btc_price),
              btcChangePercent: toNumberOrNaN(row.btc_change_percent),
            };
          },
        );
      }),
    );

/** Converts a stablecoin into another. */
export const convertStableCoin = (
  source_coin: string,
  target_coin: string,
  source_amount: string,
  requestId?: string,
) =>
  signer()
    .getSignRequestV2('POST', spotUrl('/convert/'), { source_coin, target_coin, source_amount }, requestId)
    .pipe(map(unwrapEnvelope));

const unitedStates: ReadonlySet<string> = new Set([PRODUCT_TYPE.VELKOR_US, PRODUCT_TYPE.VELKOR_US_V2]);

/** Pairs of a market, as its server sends them. */
export const getExchangeSymbolsObservable = (exchange: string = ExchangeID.VIZEDIR2): Observable<unknown> => {
  if (!checkMarketSupportV2Api(exchange))
    return queryWithBody(`${hosts().TRADE_RPC_HOST}/trades/fetch_markets`, { exchange });
  return unitedStates.has(getTradeDependencyInstance().getProductType())
    ? regionalSymbols()
    : sendQuery(`${hosts().publicApiHost}/spot_markets/`, {}, { authType: AuthType.None });
};

/** A pair's record on a market, with its decimals; `undefined` if it isn't listed there. */
export const _getSymbolPrecisionData = (base: string, quote: string, exchange?: string) => {
  const pairName = `${base}/${quote}`.toUpperCase();
  return getExchangeSymbolsObservable(exchange).pipe(
    map((pairs) =>
      toRecordList(pairs).find(
        (pair) => `${String(pair.base)}/${String(pair.quote)}`.toUpperCase() === pairName,
      ),
    ),
  );
};

/** A pair without trading limits, as none of the supported markets has any beyond those in the pair's data. */
export const getRefreshTradingLimitInfoObservable = (base: string, quote: string) =>
  of({
    symbol: '',
    base,
    quote,
    baseDisplay: base,
    isLeverage: false,
    quoteDisplay: quote,
    symbolType: ExchangeSymbolType.spot,
  });

const toTrade = (trade: Data) => {
  const [base, quote] = [String(trade.base), String(trade.quote)];
  return {
    base,
    quote,
    // This spelling is part of the interface.
    symobol: `${base}/${quote}`.toUpperCase(),
    // The server sets `buyer_maker` for purchases.
    side: trade.buyer_maker === true ? 'buy' : 'sell',
    timestamp: trade.timestamp,
    price: trade.price,
    amount: trade.quantity,
    fee: 0,
    order: trade.origin_id,
    id: trade.origin_id,
  };
};

/** Trades of a pair: first the recent ones, then each new one. */
export const getTradesWebSocketObservable = (
  base: string,
  quote: string,
  exchange: string = ExchangeID.VIZEDIR2,
) =>
  listen('/stream', {
    host: hosts().webSocketHost,
    greeting: { action: 'subscribe', channel: 'trades.history', data: [{ exchange, base, quote }] },
    // The first message contains the recent trades, one level deeper.
    read: ({ data }) => (isRecord(data) && data.action === 'since' ? data.data : data),
  }).pipe(map((trades) => trades.map(toTrade)));

/** Like `queryCustomOrders`, but without price changes. */
export const getQueryCustomOrderObservable = (query: SpotQuery, isOpen: boolean) =>
  poll(5000, () => _convertOrderObservable(query, isOpen));

export const _getBalanceCurrencyRequestObservable = (coins: readonly string[], url: string) =>
  poll(5000, () => _getBalanceCurrency(coins, url));

/** Live tickers of a market, or of some pairs. Returns undefined without both. */
export const getMarketWSTickerObservable = (market?: string, pairs?: readonly TickerPair[]) => {
  if (market)
    return listen('/ws/ticker/market', { greeting: { market } }).pipe(map((rows) => rows.map(toLiveTicker)));
  return pairs && getTickerListByHMServerObservable(pairs);
};

const notSupported = 'not support';

/** Live ticker from the app's own market. Its price in US dollars (`fiat`) is requested at most once a second. */
const getTickerImpl = (base: string, quote: string) =>
  getTickerSocket()
    .getTickerObservableByPair(ExchangeID.VIZEDIR2, base, quote)
    .pipe(
      auditTime(1000),
      exhaustMap((ticker) =>
        queryWholeTicker(base, quote).pipe(
          map((quoted) => {
            if (!quoted) throw new Error('The pair has no ticker');
            return { ...ticker, fiat: quoted.fiat };
          }),
        ),
      ),
    );

/** Ticker of a pair: the current one at once, then live updates. Falls back to the market if the ticker service has no price. */
export const getTicker = (base: string, quote: string) => {
  const initial = queryWholeTicker(base, quote).pipe(filter((ticker) => ticker !== undefined));
  const live = getTickerListByHMServerObservable([{ base, quote }]).pipe(map(([ticker]) => ticker));
  return merge(initial, live).pipe(
    map((ticker) => {
      if (!ticker?.latest) throw notSupported;
      return ticker;
    }),
    catchError((error: unknown) =>
      error === notSupported ? getTickerImpl(base, quote) : throwError(() => 'getTicker went wrong!'),
    ),
  );
};

/** Values of coins in US dollars, from the service at `url`. */
export const _getBalanceCurrency = (coins: readonly string[], url: string) =>
  queryWithBody(url, { mbq: coins.map((base) => toWire({ base, quote: 'USD' })) });

/** Follows a stream that has completed, so that `requestWithRetry` connects again. */
const connectionEnded = throwError(() => new Error('The server has ended the connection'));

/** Live tickers of some pairs, over a connection that is restored automatically. */
export const getTickerListByHMServerObservable = (pairs: readonly TickerPair[]) =>
  requestWithRetry(
    () =>
      concat(
        listen('/ws/ticker', {
          greeting: { mbq: pairs.map(toWire) },
          farewell: { code: 4000, msg: 'websocket disappear' },
        }),
        connectionEnded,
      ),
    { name: 'getTickerListByHMServerObservable' },
  ).pipe(map((rows) => rows.map((row) => ({ ...toLiveTicker(row), exchange: row.market }))));

export const toLiveTicker = (row: Data) => {
  const [base, quote] = [String(row.base).toUpperCase(), String(row.quote).toUpperCase()];
  const [latest, changePercent] = [toNumberOrNaN(row.price), toNumberOrNaN(row.change_percent)];
  return {
    symbol: `${base}/${quote}`,
    base,
    quote,
    latest,
    fiat: row.fiat,
    changePercent,
    // An approximation, as `changePercent` (a fraction) refers to the earlier price.
    prev24HPrice: new SafeDecimal(latest).minus(new SafeDecimal(latest).times(changePercent)).toNumber(),
    high: row.high,
    low: row.low,
    baseVol: row.volume,
    quoteVol: row.volume_to,
    fullName: row.full_name,
  };
};

interface SocketOptions {
  host?: string;
  /** Message sent after connecting. */
  greeting: object;
  /** Message sent before disconnecting. */
  farewell?: object;
  /** Extracts the list from a message. */
  read?: (message: Data) => unknown;
}

/** Lists that a socket sends after the greeting. Messages without a list are ignored. */
const listen = (
  path: string,
  { host = hosts().tickerSocket, greeting, farewell, read = ({ data }) => data }: SocketOptions,
): Observable<Data[]> =>
  new Observable((subscriber) => {
    const sendMessage = (message: object) => socket.next(JSON.stringify(message));
    const socket = createSocketSubject(`${host}${path}`, () => sendMessage(greeting));
    const subscription = socket.subscribe({
      next: (message) => {
        const list = isRecord(message) && read(message);
        if (Array.isArray(list)) subscriber.next(toRecordList(list));
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => subscriber.complete(),
    });
    return () => {
      if (farewell) sendMessage(farewell);
      subscription.unsubscribe();
    };
  });

/** Like `queryForUser`, for classic bots, which only some markets support. */
export const askForClassicBots = <Value>(
  request: () => Observable<Value>,
  fallback: Value,
  exchange?: string,
): Observable<Value> => (shouldCheckStrategyOrder(exchange) ? queryForUser(request, fallback) : of(fallback));
