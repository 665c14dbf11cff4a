// Spare: the servers support these requests, but no page uses them at present. `ExchangeID.VIZEDIR2` is the app's own market.
// "mbq" in requests stands for market, base and quote.
//
// Three functions return the user's orders: `queryCustomOrderPage` once or every 8 seconds, `getQueryCustomOrderObservable` every 5
// seconds, and `queryCustomOrders` also every 5 seconds, with the price change since each order was filled.

import { catchError, map, type Observable, of, switchMap } from 'rxjs';
import { regionalSymbols } from '@/market/catalogue/marketRequests';
import { checkMarketSupportV2Api, ExchangeID } from '@/market/catalogue/marketSupport';
import { shouldCheckStrategyOrder } from '@/market/spare/outsideMarkets';
import { querySymbolTicker as queryLatestPrice, toWire } from '@/market/ticker/askTickers';
import { type Data, toNumberOrNaN, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ExchangeSymbolType, PRODUCT_TYPE } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { unwrapEnvelope } from '@/network/request/keyResolver';
import { hosts, poll, queryForUser, queryWithBody, sendQuery } from '@/network/request/requests';
import {
  _convertOrderObservable as querySpotOrders,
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

/** Open or ended orders. Requested again every 8 seconds if `isPolled`. */
export const queryCustomOrderPage = (query: SpotQuery, isOpen: boolean, isPolled: boolean) =>
  isPolled ? poll(8000, () => querySpotOrders(query, isOpen)) : querySpotOrders(query, isOpen);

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

/** Editions of the app for the United States, which have a list of pairs of their own. */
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

/**
 * For markets whose trading limits have to be requested separately. None of the supported ones is such a market, so this returns
 * the pair without limits.
 */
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

/** Open or ended orders, requested every 5 seconds. */
export const getQueryCustomOrderObservable = (query: SpotQuery, isOpen: boolean) =>
  poll(5000, () => querySpotOrders(query, isOpen));

export const _getBalanceCurrencyRequestObservable = (coins: readonly string[], url: string) =>
  poll(5000, () => _getBalanceCurrency(coins, url));

/** Values of coins in US dollars, from the service at `url`. */
export const _getBalanceCurrency = (coins: readonly string[], url: string) =>
  queryWithBody(url, { mbq: coins.map((base) => toWire({ base, quote: 'USD' })) });

/** Requests data about the user's bots on a market, like `queryForUser`. For markets without bots, emits `fallback` at once. */
export const askForClassicBots = <Value>(
  request: () => Observable<Value>,
  fallback: Value,
  exchange?: string,
): Observable<Value> => (shouldCheckStrategyOrder(exchange) ? queryForUser(request, fallback) : of(fallback));
