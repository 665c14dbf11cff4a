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
  throwError,
} from 'rxjs';
import { createSocketSubject } from '@/market/quotation/createSocketSubject';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isRecord } from '@/network/values';
import { ExchangeID } from '../markets/marketSupport';
import { type Data, numberOf, recordsOf } from '../orders/fields';
import { askWithBody, hosts, poll } from '../requests';

// Prices as the ticker service tells them, for any market. Views of the own market read its live tickers.

interface Pair {
  base: string;
  quote: string;
  market?: string;
}

const toEntry = (row: Data) => ({
  base: String(row.base),
  quote: String(row.quote),
  market: String(row.market),
  latest: numberOf(row.price),
  fiat: row.fiat,
  priceChange: numberOf(row.change_percent),
  fullName: String(row.full_name),
  BTCValue: row.BTCValue,
  ETHValue: row.ETHValue,
  volume: row.volume,
  volume_to: row.volume_to,
  high: numberOf(row.high),
  low: numberOf(row.low),
});
type TickerEntry = Partial<ReturnType<typeof toEntry>> &
  Pick<ReturnType<typeof toEntry>, 'base' | 'quote' | 'latest' | 'priceChange' | 'fullName' | 'high' | 'low'>;

/** A coin against itself: nobody needs to be asked, and the caller may have meant another pair. */
const toOwnEntry = (pair: Pair): TickerEntry => {
  const { base, quote, market } = pair;
  getTradeDependencyInstance().getLogger().w('get_tickers_index', JSON.stringify(pair));
  return { base, quote, market, latest: 1, priceChange: 0, fullName: base, high: 1, low: 1 };
};

/** Prices of some pairs at once; none of those that can't be had. */
export const queryTickerWithSymbolList = (pairs: readonly Pair[]): Observable<TickerEntry[]> => {
  const own = pairs.filter(({ base, quote }) => base === quote).map(toOwnEntry);
  const asked = pairs.filter(({ base, quote }) => base !== quote);
  if (!asked.length) return of(own);
  return askWithBody(`${hosts().tickerHost}/get_tickers_index`, { mbq: asked }).pipe(
    map((rows) => [...own, ...recordsOf(rows).map(toEntry)]),
    catchError(() => of(own)),
  );
};

const toWire = ({ base, quote, market = ExchangeID.VIZEDIR2 }: Pair) => ({
  base: base.toUpperCase(),
  quote: quote.toUpperCase(),
  market,
});

/** The ticker of a pair, under the names by which it was asked for; nothing when nobody knows it. */
export const querySymbolTickerPrice = (base: string, quote: string, market?: string) =>
  queryTickerWithSymbolList([toWire({ base, quote, market })]).pipe(
    map(
      ([entry]) =>
        entry && {
          exchange: market,
          symbol: `${base}/${quote}`,
          base,
          quote,
          latest: entry.latest,
          fiat: entry.fiat,
          changePercent: entry.priceChange,
          high: String(entry.high),
          low: String(entry.low),
          baseVol: String(entry.volume ?? ''),
          quoteVol: String(entry.volume_to ?? ''),
          fullName: entry.fullName,
        },
    ),
  );

/** The latest price of a pair; 0 when nobody knows. */
export const querySymbolTicker = (base: string, quote: string, market?: string): Observable<number> =>
  querySymbolTickerPrice(base, quote, market).pipe(map((ticker) => ticker?.latest ?? 0));

/** What coins are worth in US dollars, as the service at an address tells it. */
export const _getBalanceCurrency = (coins: readonly string[], url: string) =>
  askWithBody(url, { mbq: coins.map((base) => toWire({ base, quote: 'USD' })) });

export const _getBalanceCurrencyRequestObservable = (coins: readonly string[], url: string) =>
  poll(5000, () => _getBalanceCurrency(coins, url));

const toLiveTicker = (row: Data) => {
  const [base, quote] = [String(row.base).toUpperCase(), String(row.quote).toUpperCase()];
  const [latest, changePercent] = [numberOf(row.price), numberOf(row.change_percent)];
  return {
    symbol: `${base}/${quote}`,
    base,
    quote,
    latest,
    fiat: row.fiat,
    changePercent,
    prev24HPrice: new SafeDecimal(latest).minus(new SafeDecimal(latest).times(changePercent)).toNumber(),
    high: row.high,
    low: row.low,
    baseVol: row.volume,
    quoteVol: row.volume_to,
    fullName: row.full_name,
  };
};

/** The lists of tickers that a socket pushes once it has been greeted. A frame without a list is left out. */
const listen = (path: string, greeting: object, farewell?: object): Observable<Data[]> =>
  new Observable((subscriber) => {
    const say = (message: object) => socket.next(JSON.stringify(message));
    const socket = createSocketSubject(`${hosts().tickerSocket}${path}`, () => say(greeting));
    const listening = socket.subscribe({
      next: (message) => {
        if (isRecord(message) && Array.isArray(message.data)) subscriber.next(recordsOf(message.data));
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => subscriber.complete(),
    });
    return () => {
      if (farewell) say(farewell);
      listening.unsubscribe();
    };
  });

const ended = throwError(() => new Error('The server has ended the connection'));

/** The live tickers of some pairs, over one connection that comes back by itself. */
export const getTickerListByHMServerObservable = (pairs: readonly Pair[]) =>
  requestWithRetry(
    () =>
      concat(
        listen('/ws/ticker', { mbq: pairs.map(toWire) }, { code: 4000, msg: 'websocket disappear' }),
        ended,
      ),
    { name: 'getTickerListByHMServerObservable' },
  ).pipe(map((rows) => rows.map((row) => ({ ...toLiveTicker(row), exchange: row.market }))));

/** The live tickers of a whole market, or else of some pairs. */
export const getMarketWSTickerObservable = (market?: string, pairs?: readonly Pair[]) => {
  if (market) return listen('/ws/ticker/market', { market }).pipe(map((rows) => rows.map(toLiveTicker)));
  return pairs && getTickerListByHMServerObservable(pairs);
};

const notSupported = 'not support';

/** The own market's live ticker. What it is worth in the user's currency is asked for, at most once a second. */
const getTickerImpl = (base: string, quote: string) =>
  getTickerSocket()
    .getTickerObservableByPair(ExchangeID.VIZEDIR2, base, quote)
    .pipe(
      auditTime(1000),
      exhaustMap((ticker) =>
        querySymbolTickerPrice(base, quote).pipe(
          map((asked) => {
            if (!asked) throw new Error('The pair has no ticker');
            return { ...ticker, fiat: asked.fiat };
          }),
        ),
      ),
    );

/** The ticker of a pair: at once, then live. Where the ticker service has no price, the market itself tells it. */
export const getTicker = (base: string, quote: string) => {
  const told = querySymbolTickerPrice(base, quote).pipe(filter((ticker) => ticker !== undefined));
  const live = getTickerListByHMServerObservable([{ base, quote }]).pipe(map(([ticker]) => ticker));
  return merge(told, live).pipe(
    map((ticker) => {
      if (!ticker?.latest) throw notSupported;
      return ticker;
    }),
    catchError((error: unknown) =>
      error === notSupported ? getTickerImpl(base, quote) : throwError(() => 'getTicker went wrong!'),
    ),
  );
};
