import { catchError, defer, map, Observable, of, switchMap } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { type Data, toNumberOrNaN, toNumberOrZero, toRecordList } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { hosts, queryWithBody } from '@/network/request/requests';
import { getSymbolKey, type TickerPair } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

// Prices of the ticker service, which has pairs of all exchanges. Views of the app's own exchange use live tickers instead.
//
// If the service fails, `queryCurrentPrice` fails, too. The other functions then return no ticker, or a price of 0.

const toEntry = (row: Data) => ({
  base: String(row.base),
  quote: String(row.quote),
  market: String(row.market),
  latest: toNumberOrZero(row.price),
  /** Price of the base coin in US dollars. */
  fiat: row.fiat,
  /** As a fraction. */
  priceChange: toNumberOrNaN(row.change_percent),
  fullName: String(row.full_name),
  // Prices of the base coin in BTC and ETH.
  BTCValue: row.BTCValue,
  ETHValue: row.ETHValue,
  // Volumes in the base coin, and in the quote coin.
  volume: row.volume,
  volume_to: row.volume_to,
  high: toNumberOrNaN(row.high),
  low: toNumberOrNaN(row.low),
});
type TickerEntry = Partial<ReturnType<typeof toEntry>> &
  Pick<ReturnType<typeof toEntry>, 'base' | 'quote' | 'latest' | 'priceChange' | 'fullName' | 'high' | 'low'>;

/** Ticker of a coin priced in itself, which needs no request. Logged, as it may be an error of the caller. */
const toSelfPricedEntry = (pair: TickerPair): TickerEntry => {
  const { base, quote, market } = pair;
  getTradeDependencyInstance().getLogger().w('get_tickers_index', JSON.stringify(pair));
  return { base, quote, market, latest: 1, priceChange: 0, fullName: base, high: 1, low: 1 };
};

const askTickers = (requested: readonly TickerPair[]): Observable<TickerEntry[]> =>
  queryWithBody(`${hosts().tickerHost}/get_tickers_index`, { mbq: requested }).pipe(
    map((rows) => toRecordList(rows).map(toEntry)),
  );

/** Loads the prices of several pairs, which the caller has converted with `toWire`. Leaves out those that can't be loaded. */
export const queryTickerWithSymbolList = (pairs: readonly TickerPair[]): Observable<TickerEntry[]> => {
  const selfPricedEntries = pairs.filter(({ base, quote }) => base === quote).map(toSelfPricedEntry);
  const requested = pairs.filter(({ base, quote }) => base !== quote);
  if (!requested.length) return of(selfPricedEntries);
  return askTickers(requested).pipe(
    map((entries) => [...selfPricedEntries, ...entries]),
    catchError(() => of(selfPricedEntries)),
  );
};

/** A pair as the ticker service expects it. `VIZEDIR2` is the app's own exchange. */
export const toWire = ({ base, quote, market = ExchangeID.VIZEDIR2 }: TickerPair) => ({
  base: base.toUpperCase(),
  quote: quote.toUpperCase(),
  market,
});

/** Loads the ticker of a pair. Keeps the caller's spelling of base and quote. Undefined if there is no ticker. */
export const queryWholeTicker = (base: string, quote: string, market?: string) =>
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

/** Despite its name, loads only the latest price of a pair. 0 if it is unknown. */
export const querySymbolTicker = (base: string, quote: string, market?: string): Observable<number> =>
  queryWholeTicker(base, quote, market).pipe(map((ticker) => ticker?.latest ?? 0));

/** Milliseconds after which a response may be outdated. */
const maxResponseTime = 1000;

/**
 * Loads the current price of a pair for checks before a request. Fails if the ticker service fails. For pairs that the service
 * lacks, uses the order book; undefined if that is empty. If the response is slow, prefers a price that was pushed meanwhile.
 */
export const queryCurrentPrice = (base: string, quote: string): Observable<number | undefined> =>
  defer(() => {
    const requestedAt = Date.now();
    const readLiveTicker = () =>
      getTickerSocket().tickersOf({ base, quote }).get(getSymbolKey({ base, quote }));
    const tickerBefore = readLiveTicker();
    return askTickers([toWire({ base, quote })]).pipe(
      switchMap(([ticker]) =>
        ticker && ticker.latest > 0
          ? of(ticker.latest)
          : requestOrderBook({ base, quote, limit: 5 }).pipe(
              map(({ asks, bids }) => (asks[0] ?? bids[0])?.price),
            ),
      ),
      map((price) => {
        const isSlow = Date.now() - requestedAt > maxResponseTime;
        const liveTicker = readLiveTicker();
        // `isStored`: a price of the last session, which the device had saved.
        const isPushedMeanwhile = liveTicker !== tickerBefore && !liveTicker?.isStored;
        if (!isSlow || !isPushedMeanwhile) return price;
        // The server can push a ticker without a price.
        return liveTicker?.latest || price;
      }),
    );
  });
