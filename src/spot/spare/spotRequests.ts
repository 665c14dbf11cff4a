// Spare: the servers support these requests for balances, conversions and pairs, but no page uses them at present. `TradeAPIImpl`
// offers them. `ExchangeID.VIZEDIR2` is the app's own market. "mbq" in requests stands for market, base and quote.

import { map, type Observable, of } from 'rxjs';
import { regionalSymbols } from '@/market/catalogue/marketRequests';
import { checkMarketSupportV2Api, ExchangeID } from '@/market/catalogue/marketSupport';
import { shouldCheckStrategyOrder } from '@/market/spare/outsideMarkets';
import { toWire } from '@/market/ticker/askTickers';
import { toNumberOrNaN, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ExchangeSymbolType, PRODUCT_TYPE } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { unwrapEnvelope } from '@/network/request/keyResolver';
import { hosts, poll, queryForUser, queryWithBody, sendQuery } from '@/network/request/requests';
import { signer, spotUrl } from '@/spot/orders/orderRecords';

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

export const _getBalanceCurrencyRequestObservable = (coins: readonly string[], url: string) =>
  poll(5000, () => _getBalanceCurrency(coins, url));

/** Values of coins in US dollars, from the service at `url`. */
export const _getBalanceCurrency = (coins: readonly string[], url: string) =>
  queryWithBody(url, { mbq: coins.map((base) => toWire({ base, quote: 'USD' })) });

/** Requests data about the user's bots on a market, like `queryForUser`. For markets without bots, emits `fallback` at once. */
export const queryBotsOrFallback = <Value>(
  request: () => Observable<Value>,
  fallback: Value,
  exchange?: string,
): Observable<Value> => (shouldCheckStrategyOrder(exchange) ? queryForUser(request, fallback) : of(fallback));
