import { catchError, defer, map, Observable, of, switchMap } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { type Data, numberOf, recordsOf, toNumberOrNaN } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { askWithBody, hosts } from '@/network/request/ask';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

// Prices as the ticker service tells them, for any market. Views of the own market read its live tickers.

export interface Pair {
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
  priceChange: toNumberOrNaN(row.change_percent),
  fullName: String(row.full_name),
  BTCValue: row.BTCValue,
  ETHValue: row.ETHValue,
  volume: row.volume,
  volume_to: row.volume_to,
  high: toNumberOrNaN(row.high),
  low: toNumberOrNaN(row.low),
});
type TickerEntry = Partial<ReturnType<typeof toEntry>> &
  Pick<ReturnType<typeof toEntry>, 'base' | 'quote' | 'latest' | 'priceChange' | 'fullName' | 'high' | 'low'>;

/** A coin against itself: nobody needs to be asked, and the caller may have meant another pair. */
const toOwnEntry = (pair: Pair): TickerEntry => {
  const { base, quote, market } = pair;
  getTradeDependencyInstance().getLogger().w('get_tickers_index', JSON.stringify(pair));
  return { base, quote, market, latest: 1, priceChange: 0, fullName: base, high: 1, low: 1 };
};

const askTickers = (asked: readonly Pair[]): Observable<TickerEntry[]> =>
  askWithBody(`${hosts().tickerHost}/get_tickers_index`, { mbq: asked }).pipe(
    map((rows) => recordsOf(rows).map(toEntry)),
  );

/** Prices of some pairs at once; none of those that can't be had. */
export const queryTickerWithSymbolList = (pairs: readonly Pair[]): Observable<TickerEntry[]> => {
  const own = pairs.filter(({ base, quote }) => base === quote).map(toOwnEntry);
  const asked = pairs.filter(({ base, quote }) => base !== quote);
  if (!asked.length) return of(own);
  return askTickers(asked).pipe(
    map((entries) => [...own, ...entries]),
    catchError(() => of(own)),
  );
};

export const toWire = ({ base, quote, market = ExchangeID.VIZEDIR2 }: Pair) => ({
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

/** Milliseconds after which an answer tells of the past. */
const late = 1000;

/**
 * The price of a pair at this moment, for what is judged at it: it fails where the service does. That doesn't know each pair that
 * is traded; of the others, the book tells. Where the answer comes late, a price that was pushed meanwhile is newer.
 */
export const queryCurrentPrice = (base: string, quote: string): Observable<number | undefined> =>
  defer(() => {
    const asked = Date.now();
    const pushed = () => getTickerSocket().tickersOf({ base, quote }).get(getSymbolKey({ base, quote }));
    const before = pushed();
    return askTickers([toWire({ base, quote })]).pipe(
      switchMap(([ticker]) =>
        ticker && ticker.latest > 0
          ? of(ticker.latest)
          : requestOrderBook({ base, quote, limit: 5 }).pipe(
              map(({ asks, bids }) => (asks[0] ?? bids[0])?.price),
            ),
      ),
      map((price) => {
        const latest = pushed();
        const isNewer = latest !== before && !latest?.isStored && Date.now() - asked > late;
        return isNewer && latest?.latest ? latest.latest : price;
      }),
    );
  });
